/*
 * Shows the log of past deliveries as a card: a note when the list is empty, otherwise a scrolling
 * list with one row per delivery in the order received. The component holds no state and fetches
 * nothing, so what it shows changes only with its `deliveries` prop.
 */
import { joinWithDots } from '#base/text.ts'
import type { ChannelDelivery } from '#core/api/channelRecords.ts'
import { AlertCircleIcon, NotificationsIcon } from '#locale/brivokUiIcons.ts'
import { formatDateTime } from '#locale/formatDates.ts'
import { MISSING } from '#locale/formatNumbers.ts'
import { channelTexts } from '#locale/texts/channels.ts'
import { useTexts } from '#locale/translate.ts'
import { PaneCard } from '../parts/PaneCard.tsx'
import { PaneRow } from '../parts/PaneRows.tsx'
import { ScrollList } from '../parts/ScrollList.tsx'
import { EmptyListNote } from '../parts/smallStates.tsx'

/**
 * Rows are keyed by position, so a row's identity is its place in the list and not its delivery.
 * The icon alone would not tell a screen reader that a delivery failed, hence the hidden text
 * after the title. An empty `canal` becomes `MISSING`.
 */
export function DeliveryHistory({ deliveries }: { deliveries: ChannelDelivery[] }) {
  const t = useTexts(channelTexts)
  return (
    <PaneCard title={t('ch.historial')} description={t('ch.historial_hint')}>
      {deliveries.length === 0 ? (
        <EmptyListNote>{t('ch.no_history')}</EmptyListNote>
      ) : (
        <ScrollList label={t('ch.historial')} className="max-h-90">
          {deliveries.map(({ titulo, canal, created_at, detalle, ok }, index) => (
            <PaneRow
              key={index}
              mark={
                ok ? (
                  <NotificationsIcon className="size-4 shrink-0 text-muted" />
                ) : (
                  <AlertCircleIcon className="size-4 shrink-0 text-bad" />
                )
              }
              title={
                <>
                  {titulo} {!ok && <span className="sr-only">{t('ch.failed')}</span>}
                </>
              }
              detail={joinWithDots(canal || MISSING, formatDateTime(created_at), detalle)}
            />
          ))}
        </ScrollList>
      )}
    </PaneCard>
  )
}
