import type { Demo } from '../demo.ts'
import { requireSystemAdminSession } from './accounts/users.ts'
import { installPeople } from './administration/people.ts'
import { installServiceMail } from './administration/serviceMailRoutes.ts'
import { sampleUsage } from './administration/usage.ts'

export default function administration(demo: Demo) {
  installPeople(demo)
  installServiceMail(demo)

  demo.api.get('/system/inference', (c) => {
    requireSystemAdminSession(c)
    return c.json(sampleUsage(demo, Math.max(1, Number(c.req.query('dias')) || 30)))
  })
}
