/*
 * Returns up to six of the organization's jobs, filtered by platform before the cut so that other
 * platforms take no places.
 */
import { jobsOf } from '../areas/jobs.ts'
import type { WidgetFile } from '../board/widgets.ts'

export default {
  kinds: ['ejecuciones'],
  data: ({ demo, session, matches }) => ({
    jobs: jobsOf(session.organization, demo)
      .filter(({ platform }) => matches({ platform }))
      .slice(0, 6),
  }),
} satisfies WidgetFile
