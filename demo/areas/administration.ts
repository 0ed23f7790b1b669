import type { Demo } from '../demo.ts'
import { systemSession } from './accounts/users.ts'
import { peopleRoutes } from './administration/people.ts'
import { serviceMailRoutes } from './administration/serviceMailRoutes.ts'
import { inventedUsage } from './administration/usage.ts'

export default function administration(demo: Demo) {
  peopleRoutes(demo)
  serviceMailRoutes(demo)

  demo.api.get('/system/inference', (c) => {
    systemSession(c)
    return c.json(inventedUsage(demo, Math.max(1, Number(c.req.query('dias')) || 30)))
  })
}
