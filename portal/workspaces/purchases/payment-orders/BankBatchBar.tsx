import { ActionButton } from '#core/ui/Button.tsx'
import { Card } from '#core/ui/Card.tsx'
import { WayOut } from '#kit/actions/WayOut.tsx'
import { confirmDialog } from '#kit/dialogs/confirmDialog.ts'
import { saveFile } from '#kit/download.ts'
import { useDraft } from '#kit/fields/useDraft.ts'
import { DownloadIcon } from '#locale/brivokUiIcons.ts'
import { counted } from '../../shared/counted.ts'
import { centsToMoney } from '../../shared/figures.ts'
import { CbuInput } from '../../shared/forms/CbuInput.tsx'
import { useOnOtherCompany } from '../../shared/forms/useOnOtherCompany.ts'
import { WordSelect } from '../../shared/forms/WordSelect.tsx'
import { WriteButton } from '../../shared/forms/WriteButton.tsx'
import type { Writes } from '../../shared/page/useWrites.ts'
import { purchasesApi } from '../purchasesApi.ts'
import type { BankBatch, BankBatchRequest } from '../records.ts'
import { BANK_BATCH_FORMATS } from '../words.ts'
import { agreeToAccounts, askOfNewAccounts } from './paymentOrderSteps.ts'
import type { BatchSelection } from './useBatchSelection.ts'

const COMPACT = 'h-8 rounded-compact text-compact @max-xl:w-full'

function Misfits({ count, one, many, drop }: { count: number; one: string; many: string; drop: () => void }) {
  if (!count) return null
  return (
    <p className="text-note text-warn">
      {counted(count, one, many)}.<WayOut onClick={drop}>{count === 1 ? 'Quitarla' : 'Quitarlas'}</WayOut>
    </p>
  )
}

/**
 * Stays under the tabs, in sight of the orders that are ticked further down. Absent while nothing is selected, it keeps
 * its format and account for the next file.
 */
export function BankBatchBar({ selection, writes }: { selection: BatchSelection; writes: Writes }) {
  const { ids, clear } = selection
  const draft = useDraft({ formato: 'interbanking' as BankBatchRequest['formato'], cbuOrigen: '' }, { asks: false })
  useOnOtherCompany(() => draft.fill({ cbuOrigen: '' }))
  const { formato } = draft.values
  const namesAccount = formato !== 'csv_estandar'
  if (!ids.length) return null

  async function download() {
    await selection.mustStillBeOwed()
    const cbuOrigen = (namesAccount && draft.values.cbuOrigen.trim()) || undefined
    const batch = await purchasesApi.generarLoteBancario({ paymentOrderIds: ids, formato, cbuOrigen })
    saveFile(batch.contenido, batch.filename, batch.mime)
    return batch
  }

  function notice({ cantidad, totalNetoCentavos, moneda }: BankBatch) {
    const saved = `Lote ${BANK_BATCH_FORMATS[formato]} descargado (${counted(cantidad, 'transferencia', 'transferencias')} por ${centsToMoney(totalNetoCentavos, moneda)}).`
    if (!selection.hasUnpaid) return saved
    return `${saved} ${cantidad === 1 ? 'Marcala como pagada, o saldrá' : 'Marcalas como pagadas, o saldrán'} también en el próximo lote.`
  }

  async function save() {
    const asked = askOfNewAccounts(selection.chosen, 'Descargar igual')
    if (asked && !(await confirmDialog(asked))) return
    agreeToAccounts(selection.chosen)
    await writes.run('batch', download, notice)
  }

  return (
    <Card className="sticky top-(--bar-height) z-9 flex shadow-float! flex-wrap items-center gap-2 px-4.5 py-3 print:hidden">
      <div role="status" className="grid min-h-10 grow basis-80 content-center">
        <p className="font-semibold">
          {counted(ids.length, 'orden seleccionada', 'órdenes seleccionadas')} para lote bancario
        </p>
        <Misfits
          count={selection.doubleCount}
          one="supera lo que se debe y podría pagarse dos veces"
          many="superan lo que se debe y podrían pagarse dos veces"
          drop={selection.dropDoubles}
        />
        <Misfits
          count={selection.foreignCount}
          one="está en otra moneda, y un lote lleva una sola"
          many="están en otra moneda, y un lote lleva una sola"
          drop={selection.dropForeign}
        />
      </div>
      <WordSelect
        aria-label="Formato del lote"
        words={BANK_BATCH_FORMATS}
        {...draft.choice('formato')}
        className={`field w-48 ${COMPACT}`}
      />
      {namesAccount && (
        <CbuInput
          aria-label="CBU origen (opcional)"
          placeholder="CBU origen (opcional)"
          {...draft.field('cbuOrigen')}
          className={`figures w-54 ${COMPACT}`}
        />
      )}
      <div className="flex gap-2">
        <WriteButton compact writes={writes} name="batch" busyLabel="Generando…" onClick={save}>
          <DownloadIcon />
          Descargar lote
        </WriteButton>
        <ActionButton variant="ghost" onClick={clear}>
          Limpiar
        </ActionButton>
      </div>
    </Card>
  )
}
