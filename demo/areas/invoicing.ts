import type { Demo } from '../demo.ts'
import { foundIn } from '../folders.ts'

const ROUTES = foundIn<(demo: Demo) => void>(new URL('./invoicing/routes/', import.meta.url))

export default async function invoicing(demo: Demo) {
  for (const install of await ROUTES.load()) install(demo)
}
