/*
 * Turns a direction, a number and a choice of channels into one alert on a widget. The form starts
 * from a suggestion derived from the widget's `fuente`, and keeps the number as text until the
 * user submits it. Only then is the text parsed: a text that is no number marks the field and
 * sends nothing, while a valid one goes to the API through `useAction`. The notice built from the
 * reply is also what makes `OneTimeForm` disable the fields, so a successful request must produce
 * one.
 */
import { useState } from 'react'
import { selectText } from '#base/mouseButton.ts'
import { apiClient } from '#core/api/apiClient.ts'
import type { CreatedAlert, WidgetRecord } from '#core/api/boardRecords.ts'
import { useAction } from '#kit/actions/useAction.ts'
import { Field } from '#kit/fields/Field.tsx'
import { renderOptions } from '#kit/fields/renderOptions.tsx'
import { Select } from '#kit/fields/Select.tsx'
import { TextInput } from '#kit/fields/TextInput.tsx'
import { formatNumber } from '#locale/formatNumbers.ts'
import { currentLocale } from '#locale/regions.ts'
import { widgetActionTexts } from '#locale/texts/widgetActions.ts'
import { useTexts } from '#locale/translate.ts'
import { formatThreshold, parseThreshold, suggestThreshold } from './alertThreshold.ts'
import { ChannelPicker } from './ChannelPicker.tsx'
import { OneTimeForm } from './WidgetActionDialog.tsx'

const DIRECTION_LABELS = { mayor: 'act.more_than', menor: 'act.less_than' } as const

/** `w` is the widget. */
type Props = { w: WidgetRecord; isFiltered: boolean; onClose: () => void }

export function KpiAlertDialog({ w: widget, isFiltered, onClose }: Props) {
  const t = useTexts(widgetActionTexts)
  const action = useAction()
  // Computed once on mount, so a refreshed widget does not overwrite what the user has already
  // entered.
  const [suggested] = useState(() => suggestThreshold(widget.fuente))
  const [cuando, setCuando] = useState(suggested.cuando)
  // The text and its error mark change together, so typing clears the mark. The text uses the
  // decimal sign of the locale: 12.5 can appear as "12,5".
  const [typed, setTyped] = useState(() => ({
    text: formatThreshold(suggested.valor, currentLocale()),
    refused: false,
  }))
  const [canales, setCanales] = useState<string[]>([])

  // Without channel names in the reply, the general text replaces the list. The remark that the
  // condition is already met today is added to either one.
  function alertCreatedMessage({ llega_a, hoy }: CreatedAlert) {
    const where = llega_a?.length ? `${t('act.alert_ok')} ${llega_a.join(', ')}.` : t('act.alert_app')
    return hoy?.ya_se_cumple ? `${where} ${t('act.already')}` : where
  }

  function createAlert() {
    const valor = parseThreshold(typed.text, currentLocale())
    // Compares with undefined because 0 is a valid threshold.
    if (valor === undefined) return setTyped({ ...typed, refused: true })
    // The name contains the parsed number, formatted again, and not the typed text. An example is
    // "Ventas: menos de 1.234,5".
    const nombre = `${widget.titulo}: ${t(DIRECTION_LABELS[cuando])} ${formatNumber(valor, 3)}`
    void action.run(() => apiClient.createAlert({ nombre, condicion: { widget: widget.id, cuando, valor }, canales }), {
      notice: alertCreatedMessage,
    })
  }

  return (
    <OneTimeForm
      title={t('act.alert_title')}
      description={`${widget.titulo} · ${t('act.alert_desc')}`}
      action={action}
      submitLabel={t('act.create_alert')}
      busyLabel={t('act.creating')}
      onSubmit={createAlert}
      onClose={onClose}
    >
      <Field label={t('act.when')}>
        <Select value={cuando} onChange={({ target }) => setCuando(target.value === 'menor' ? 'menor' : 'mayor')}>
          {renderOptions(Object.entries(DIRECTION_LABELS).map(([value, label]) => [value, t(label)]))}
        </Select>
      </Field>
      <Field label={t('act.value')} error={typed.refused && t('act.bad_number')}>
        <TextInput
          inputMode="decimal"
          value={typed.text}
          onChange={(text) => setTyped({ text, refused: false })}
          // Select the suggested number, so that typing replaces it. Otherwise "7" before a suggested "0" would be 70.
          onFocus={selectText}
          className="figures text-right"
        />
      </Field>
      {isFiltered && <p className="col-span-full text-caption text-muted">{t('act.alert_unfiltered')}</p>}
      <ChannelPicker value={canales} onChange={setCanales} />
    </OneTimeForm>
  )
}
