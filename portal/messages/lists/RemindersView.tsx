import { joinWithDots } from '#base/text.ts'
import { asRecord } from '#base/values.ts'
import { BellAlertIcon } from '#locale/brivokUiIcons.ts'
import { MISSING } from '#locale/formatNumbers.ts'
import { CardRow } from '../cards/parts/CardRows.tsx'
import { lookUp, trimmedText } from '../cards/parts/cardValues.ts'
import { type CardTextKey, createCardTranslator } from '../cards/parts/createCardTranslator.ts'
import { type ListViewProps, ResultViewFrame } from './ResultViewFrame.tsx'

const REMINDER_REPEAT_LABELS: Record<string, CardTextKey> = {
  diaria: 'card.daily',
  dias_habiles: 'card.weekdays',
  semanal: 'card.weekly',
  mensual: 'card.monthly',
}

export function RemindersView({ data, l }: ListViewProps) {
  const t = createCardTranslator(l)
  return (
    <ResultViewFrame
      icon={BellAlertIcon}
      title={t('card.reminders')}
      description={t('card.argentine_time')}
      list={asRecord(data).pendientes}
      emptyText={t('card.no_reminders')}
    >
      {(entry, key) => {
        const repeats = lookUp(REMINDER_REPEAT_LABELS, entry.repetir)
        const until = t.day(entry.hasta)
        return (
          <CardRow
            key={key}
            title={trimmedText(entry.texto) || MISSING}
            facts={joinWithDots(
              t(entry.tipo === 'tarea' ? 'card.task' : 'card.reminder'),
              repeats && t(repeats),
              until && t('card.until', { when: until }),
            )}
            figure={joinWithDots(t.day(entry.aviso_el) || t.day(entry.fecha), trimmedText(entry.hora))}
          />
        )
      }}
    </ResultViewFrame>
  )
}
