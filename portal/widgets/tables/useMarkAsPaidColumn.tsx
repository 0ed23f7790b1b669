import type { TableRow } from '#core/api/widgetRecords.ts'
import { ActionButton } from '#core/ui/Button.tsx'
import type { DataTableColumn } from '#kit/table/columns.ts'
import { widgetTexts } from '#locale/texts/widgets.ts'
import { useTexts } from '#locale/translate.ts'
import { useMarkBillPaid } from '../useMarkBillPaid.ts'

/** Returns a table column in which the user marks bills as paid. Also returns the error if that has failed. */
export function useMarkAsPaidColumn() {
  const t = useTexts(widgetTexts)
  const action = useMarkBillPaid()

  function render({ _ref: record, _marca: mark, _conciliada: reconciled }: TableRow) {
    if (!record) return null
    if (reconciled) return <span className="text-caption text-ok">{t('w.reconciled')}</span>
    const estado = mark === 'pagada' ? null : 'pagada'
    return (
      <ActionButton
        type="button"
        size="sm"
        variant={estado ? 'outline' : 'ghost'}
        // Do not use `disabled`, because the button would lose the focus. A second click does nothing, because
        // `useAction` runs only one action at a time.
        aria-disabled={action.busy}
        onClick={() => action.send({ ...record, estado })}
        className="-my-1 print:hidden"
      >
        {t(estado ? 'w.mark_paid' : 'w.unmark')}
      </ActionButton>
    )
  }
  const header = <span className="sr-only">{t('w.est_pagada')}</span>
  const column: DataTableColumn<TableRow> = { key: '_marca', header, align: 'right', render }
  return { column, error: action.error }
}
