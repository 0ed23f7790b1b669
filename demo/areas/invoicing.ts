import type { Demo } from '../demo.ts'
import { modulesIn } from '../modulesIn.ts'

const ROUTES = modulesIn<(demo: Demo) => void>(new URL('./invoicing/routes/', import.meta.url))

export default async function addInvoicingRoutes(demo: Demo) {
  for (const addRoutes of await ROUTES.load()) addRoutes(demo)
}
