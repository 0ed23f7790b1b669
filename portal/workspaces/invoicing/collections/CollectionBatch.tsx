import { useState } from 'react'
import type { CollectionBatchResult } from '#core/api/invoicing/collectionRecords.ts'
import { invoicingApi } from '#core/api/invoicing/invoicingApi.ts'
import { Button } from '#core/ui/Button.tsx'
import { ActionLine } from '#kit/actions/ActionLine.tsx'
import { TextArea } from '#kit/fields/TextInput.tsx'
import { ToggleChip } from '#kit/fields/ToggleChip.tsx'
import { useDraft } from '#kit/fields/useDraft.ts'
import { businessToday } from '#locale/calendar.ts'
import { useResetOnCompanyChange } from '../../shared/forms/useResetOnCompanyChange.ts'
import { pluralize } from '../../shared/pluralize.ts'
import { CollapsibleCard } from '../parts/CollapsibleCard.tsx'
import { ButtonRow, Form } from '../parts/Form.tsx'
import { rethrowWithFallbackMessage } from '../parts/rethrowWithFallbackMessage.ts'
import { useInvoicingAction } from '../parts/useInvoicingAction.ts'
import { BatchResult } from './BatchResult.tsx'
import { parseCollectionRows, splitCollectionLines } from './collectionRows.ts'

const EXAMPLE = `30712345671, 15000.00, 2026-11-27, REND-001, Débito automático
00005-00000123, 8500.50, 2026-11-27, REND-002, Rapipago`

const BLANK = {
  text: '',
  currency: 'ARS',
  /**
   * After a partly rejected batch: the default date of each line. If the user sends the batch again on the next day,
   * the accepted rows need the same dates. Otherwise they would be applied twice.
   */
  sentOn: {} as Record<string, string>,
}

function CollectionBatchForm() {
  const runner = useInvoicingAction()
  const draft = useDraft(BLANK, { name: 'lote-de-cobros', busy: runner.busy })
  const { text, currency, sentOn } = draft.values
  const [result, setResult] = useState<CollectionBatchResult>()
  const lines = splitCollectionLines(text)
  const defaultDate = (line: string) => sentOn[line] ?? businessToday()

  // The text of an applied batch stays in the input. Remove it on a company switch, so that it is not sent for the next
  // company.
  useResetOnCompanyChange(() => {
    if (draft.changed) return
    draft.fill(BLANK)
    setResult(undefined)
  })

  function submit() {
    if (runner.busy) return
    setResult(undefined)
    void runner.run(async () => {
      const result = await invoicingApi
        .importCollections(parseCollectionRows(lines, currency, defaultDate), draft.confirmCompanyChange)
        .catch(rethrowWithFallbackMessage('No pudimos imputar el lote de cobros.'))
      setResult(result)
      if (result.failed.length)
        draft.fill({ sentOn: Object.fromEntries(lines.map((line) => [line, defaultDate(line)])) })
      else draft.restart({ sentOn: {} })
    })
  }

  return (
    <Form label="Imputar lote de cobros" onSubmit={submit}>
      <p className="text-compact text-muted">
        Pegá una fila por cobro separada por coma o tabulación:{' '}
        <strong className="font-semibold text-ink">
          CUIT/DNI o 00001-00000012, importe, fecha (AAAA-MM-DD), referencia, medio
        </strong>
        . Si indicás el documento del cliente, aplicamos el cobro automáticamente a sus facturas más antiguas con saldo.
      </p>
      <fieldset aria-label="Moneda del lote" className="flex items-center gap-2">
        <span className="text-compact text-muted">Moneda del lote:</span>
        {['ARS', 'USD'].map((code) => (
          <ToggleChip key={code} tick pressed={code === currency} onClick={() => draft.change({ currency: code })}>
            {code}
          </ToggleChip>
        ))}
      </fieldset>
      {/* Do not wrap lines, because the error messages refer to their numbers. */}
      <TextArea
        aria-label="Cobros del lote"
        rows={6}
        wrap="off"
        spellCheck={false}
        readOnly={runner.busy}
        placeholder={EXAMPLE}
        {...draft.field('text')}
        className="font-mono text-compact"
      />
      <ActionLine {...runner} />
      {result && <BatchResult {...result} />}
      <ButtonRow>
        <Button type="submit" variant="dark" disabled={!lines.length} aria-disabled={runner.busy}>
          {runner.busy ? 'Imputando…' : `Imputar ${pluralize(lines.length, 'cobro', 'cobros')}`}
        </Button>
      </ButtonRow>
    </Form>
  )
}

export const CollectionBatch = () => (
  <CollapsibleCard
    title="Imputar lote de cobros"
    description="Rendiciones bancarias, Rapipago o aplicación FIFO automática por documento del cliente."
    className="print:hidden"
  >
    <div className="px-4.5 pb-4.5">
      <CollectionBatchForm />
    </div>
  </CollapsibleCard>
)
