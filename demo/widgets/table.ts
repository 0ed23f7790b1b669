import type { WidgetFile } from '../board/widgets.ts'
import { findFacts, permissionFor } from '../figures/facts.ts'
import { createTable } from '../figures/tables.ts'

export default {
  kinds: ['tabla'],
  needs: permissionFor,
  data: (scope, { fuente }) => createTable(scope, findFacts(scope, fuente), fuente),
} satisfies WidgetFile
