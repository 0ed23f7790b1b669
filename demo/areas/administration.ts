import type { Demo } from '../demo.ts'
import { requireSystemAdminSession } from './accounts/users.ts'
import { addPeopleRoutes } from './administration/people.ts'
import { addServiceMailRoutes } from './administration/serviceMailRoutes.ts'
import { inventUsage } from './administration/usage.ts'

export default function addAdministrationRoutes(demo: Demo) {
  addPeopleRoutes(demo)
  addServiceMailRoutes(demo)

  demo.api.get('/system/inference', (c) => {
    requireSystemAdminSession(c)
    return c.json(inventUsage(demo, Math.max(1, Number(c.req.query('dias')) || 30)))
  })
}
