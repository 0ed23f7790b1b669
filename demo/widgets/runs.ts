import { jobsOf } from '../areas/jobs.ts'
import type { WidgetFile } from '../board/widgets.ts'

export default {
  kinds: ['ejecuciones'],
  data: ({ demo, session, owns }) => ({
    jobs: jobsOf(session.organisation, demo)
      .filter(({ platform }) => owns({ platform }))
      .slice(0, 6),
  }),
} satisfies WidgetFile
