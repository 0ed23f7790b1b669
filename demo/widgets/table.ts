/*
 * Finds the source's facts and passes them on with that source, which `createTable` also needs.
 */
import type { WidgetFile } from '../board/widgets.ts'
import { findFacts, permissionForWidget } from '../figures/facts.ts'
import { createTable } from '../figures/tables.ts'

export default {
  kinds: ['tabla'],
  needs: permissionForWidget,
  data: (scope, { fuente }) => createTable(scope, findFacts(scope, fuente), fuente),
} satisfies WidgetFile
