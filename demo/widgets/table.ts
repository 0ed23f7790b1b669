import type { WidgetFile } from '../board/widgets.ts'
import { findFacts, permissionFor } from '../figures/facts.ts'
import { tableOf } from '../figures/tables.ts'

export default {
  kinds: ['tabla'],
  needs: permissionFor,
  data: (scope, { fuente }) => tableOf(scope, findFacts(scope, fuente), fuente),
} satisfies WidgetFile
