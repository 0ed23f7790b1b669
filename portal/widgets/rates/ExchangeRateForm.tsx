import { apiClient } from '#core/api/apiClient.ts'
import type { SentRate } from '#core/api/objectRecords.ts'
import { resumeActionAfter } from '#core/api/write.ts'
import { Button } from '#core/ui/Button.tsx'
import { ActionLine } from '#kit/actions/ActionLine.tsx'
import { useAction } from '#kit/actions/useAction.ts'
import { DateInput } from '#kit/fields/DateInput.tsx'
import { Field } from '#kit/fields/Field.tsx'
import { renderOptions } from '#kit/fields/renderOptions.tsx'
import { Select } from '#kit/fields/Select.tsx'
import { TextInput } from '#kit/fields/TextInput.tsx'
import { useDraft } from '#kit/fields/useDraft.ts'
import { useFileChooser } from '#kit/fields/useFileChooser.tsx'
import { UploadIcon } from '#locale/brivokUiIcons.ts'
import { addDays, businessToday } from '#locale/calendar.ts'
import { formatCentsForInput, formatNumber } from '#locale/formatNumbers.ts'
import { financeTexts } from '#locale/texts/finance.ts'
import { objectTexts } from '#locale/texts/objects.ts'
import { widgetTexts } from '#locale/texts/widgets.ts'
import { useTexts } from '#locale/translate.ts'
import { IMPORT_FILE_TYPES, readImportFile } from '../importFiles/readImportFile.ts'
import { parseRates } from './parseRates.ts'

const RATE_TYPES = ['oficial', 'mep', 'ccl', 'tarjeta', 'cripto']
const MAX_NAMED_ERRORS = 3
/**
 * The number of days that a rate may be dated in advance, as some official rates are. A later date is a typing error.
 * The rate would count as the latest one until that date, and no screen can delete it.
 */
const MAX_DAYS_AHEAD = 7

export function ExchangeRateForm() {
  const t = useTexts(financeTexts, objectTexts, widgetTexts)
  const action = useAction()
  const draft = useDraft(
    { moneda: 'USD', tipo: 'oficial', fecha: businessToday(), valor: '' },
    { warnOnLeave: false, presets: ['fecha'] },
  )
  const { moneda, tipo, valor } = draft.values

  /**
   * Saves the rates and returns a message. If the server rejects some rows, it still saves the others, and this
   * function throws an error that names the rejected rows.
   */
  async function sendRates(rates: SentRate[]) {
    const { guardadas, errores } = await apiClient.saveRates(rates)
    const saved = `${formatNumber(guardadas)} ${t('f.saved_n', { n: guardadas })}`
    if (!errores?.length) return saved
    const first = errores.slice(0, MAX_NAMED_ERRORS).map(({ fila, mensaje }) => `${t('o.row')} ${fila}: ${mensaje}`)
    throw new Error(`${saved} · ${formatNumber(errores.length)} ${t('f.with_errors')}: ${first.join('; ')}`)
  }

  async function sendFile(file: File) {
    const table = await resumeActionAfter(() => readImportFile(file))
    const rates = parseRates(table, { moneda, tipo, fuente: file.name })
    if (!rates) throw new Error(t('f.import_cols'))
    return sendRates(rates)
  }

  const runSave = (name: string, task: () => Promise<string>) =>
    action.run(task, { name, notice: String, refresh: ['widget'] })
  const { chooser, choose } = useFileChooser(IMPORT_FILE_TYPES, (file) => runSave('file', () => sendFile(file)))
  const disabled = action.busy || undefined

  return (
    <form
      className="flex flex-wrap items-end gap-2.5"
      onSubmit={(event) => {
        event.preventDefault()
        void runSave('typed', async () => {
          const message = await sendRates([{ ...draft.values, fuente: 'carga manual' }])
          draft.restart({})
          return message
        })
      }}
    >
      <Field label={t('f.currency')} className="w-20">
        <TextInput value={moneda} onChange={(text) => draft.field('moneda').onChange(text.toUpperCase().slice(0, 3))} />
      </Field>
      <Field label={t('f.rate_type')} className="w-32 max-sm:grow">
        <Select {...draft.choice('tipo')}>{renderOptions(RATE_TYPES.map((type) => [type, type]))}</Select>
      </Field>
      <Field label={t('w.date')} className="w-36 max-sm:grow">
        <DateInput max={addDays(businessToday(), MAX_DAYS_AHEAD)} {...draft.choice('fecha')} />
      </Field>
      <Field label={t('f.value')} className="w-32 max-sm:grow">
        <TextInput inputMode="decimal" placeholder={formatCentsForInput(105_050)} {...draft.field('valor')} />
      </Field>
      <div className="flex gap-2">
        <Button type="submit" variant="dark" disabled={!valor.trim()} aria-disabled={disabled}>
          {t(action.running === 'typed' ? 'object.saving' : 'o.save')}
        </Button>
        <Button aria-disabled={disabled} onClick={() => disabled || choose()}>
          <UploadIcon />
          {t(action.running === 'file' ? 'object.importing' : 'f.import')}
        </Button>
      </div>
      {chooser}
      <ActionLine notice={action.notice} error={action.error} scrollIntoView className="w-full" />
    </form>
  )
}
