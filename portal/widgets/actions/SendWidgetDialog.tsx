/*
 * Guides the user from choosing a destination through a dry run to the real sending of a table's
 * rows. `useSendTableRows` holds the whole state, and the main button and the automatic output
 * receive it unchanged, so they agree on the destination and result. The main button starts a dry
 * run until a result allows real sending, and then confirms it. Once a result exists, the user can
 * also set up an automatic output, independently of the main button.
 */
import type { SectionFilters, WidgetRecord } from '#core/api/boardRecords.ts'
import { Button } from '#core/ui/Button.tsx'
import { ActionLine } from '#kit/actions/ActionLine.tsx'
import { Warning } from '#kit/actions/Warning.tsx'
import { Field } from '#kit/fields/Field.tsx'
import { Select } from '#kit/fields/Select.tsx'
import { ScreenState } from '#kit/loading/ScreenState.tsx'
import { BoltIcon } from '#locale/brivokUiIcons.ts'
import { widgetActionTexts } from '#locale/texts/widgetActions.ts'
import { useTexts } from '#locale/translate.ts'
import { formatCount } from '../valueFormats.ts'
import { SendResult } from './SendResult.tsx'
import { useSendTableRows } from './useSendTableRows.ts'
import { SelectSkeleton, WidgetActionDialog } from './WidgetActionDialog.tsx'

/**
 * Derived from the hook, so the parts below follow its changes without a second list of fields.
 */
type Sending = ReturnType<typeof useSendTableRows>

function MainButton({ action, destino, result, dryRun, confirm }: Sending) {
  const t = useTexts(widgetActionTexts)
  // Without a destination there is nothing to check. After a real sending the button disappears,
  // so the same rows cannot be sent again from this result.
  if (!destino || (result && !result.simulado)) return null
  // Above 0 only if real sending is enabled and rows are ready. With 4 ready rows the button says
  // 4 and confirms; with 0, or while sending is not enabled, it repeats the dry run.
  const ready = result?.envio_real_habilitado ? result.listos : 0
  // While the action is busy, this label gives way to a progress text, except during `automate`,
  // which has its own button.
  const label = ready ? `${t('send.now')} (${formatCount(ready)})` : t('send.check')
  return (
    <Button onClick={() => (ready ? confirm() : dryRun())} variant="dark" aria-disabled={action.busy}>
      {action.busy && action.running !== 'automate' ? t(ready ? 'send.sending' : 'send.checking') : label}
    </Button>
  )
}

function AutomaticOutput({ action, destino, result, output, isFiltered, automate }: Sending) {
  const t = useTexts(widgetActionTexts)
  if (output) {
    // Show this message only for the destination of the new output, because it does not name the destination. Show no
    // button for other destinations either. Otherwise the user could create a second output, come back, and create a
    // duplicate of the first one.
    if (output.destino !== destino) return null
    // If the output is not real yet, a second sentence says so.
    return <ActionLine notice={output.isReal ? t('send.auto_ok') : `${t('send.auto_ok')} ${t('send.auto_sim')}`} />
  }
  // The offer appears only after a result, so the user has seen what would be sent.
  if (!result) return null
  return (
    <div>
      <Button variant="ghost" aria-disabled={action.busy} onClick={() => automate()} className="-ml-2 px-2 text-accent">
        <BoltIcon />
        {t('send.auto')}
      </Button>
      {isFiltered && <p className="text-caption text-muted">{t('send.auto_unfiltered')}</p>}
    </div>
  )
}

/** `w` is the widget. */
type Props = { w: WidgetRecord; filtros: SectionFilters; onClose: () => void }

/**
 * A dry run writes nothing, so the dialog may be closed during it, but not while rows are sent or
 * an output is created. Either a new output or a real sending counts as done, which turns "Cancel"
 * into "Close".
 */
export function SendWidgetDialog({ w: widget, filtros, onClose }: Props) {
  const t = useTexts(widgetActionTexts)
  const sending = useSendTableRows(widget, filtros)
  const { action, result } = sending
  return (
    <WidgetActionDialog
      title={t('send.title')}
      description={`${widget.titulo} · ${t('send.desc')}`}
      onClose={onClose}
      isWriting={action.busy && action.running !== 'dryRun'}
      isDone={Boolean(sending.output || (result && !result.simulado))}
      mainButton={<MainButton {...sending} />}
      outcome={<ActionLine error={action.error} />}
    >
      <ScreenState query={sending.destinations} loading={<SelectSkeleton />} className="min-h-0 p-2">
        {(destinations) =>
          destinations.length ? (
            <Field label={t('send.destination')}>
              <Select
                value={sending.destino}
                disabled={action.busy}
                onChange={({ target }) => sending.chooseDestination(target.value)}
              >
                {destinations.map(({ id, nombre }) => (
                  <option key={id} value={nombre}>
                    {nombre}
                  </option>
                ))}
              </Select>
            </Field>
          ) : (
            <Warning>{t('send.no_dest')}</Warning>
          )
        }
      </ScreenState>
      {result && <SendResult result={result} />}
      {result?.simulado && result.listos > 0 && !result.envio_real_habilitado && (
        <Warning>{t('send.not_enabled')}</Warning>
      )}
      <AutomaticOutput {...sending} />
    </WidgetActionDialog>
  )
}
