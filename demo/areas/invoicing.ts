import type { Demo } from '../demo.ts'
import { modulesIn } from '../modulesIn.ts'

const ROUTES = modulesIn<(demo: Demo) => void>(new URL('./invoicing/routes/', import.meta.url))

export default async function invoicing(demo: Demo) {
  for (const install of await ROUTES.load()) install(demo)
}
