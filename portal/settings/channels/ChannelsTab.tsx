/*
 * Puts the channels pane together. Everybody gets the WhatsApp card; administrators also get
 * counters, the channel list, the scheduled reports and the delivery history. Those four draw on a
 * single overview query, so one refetch updates them together. The WhatsApp card stands outside
 * `ScreenState` and shows whatever the state of that query.
 */
import { useQuery } from '@tanstack/react-query'
import type { ChannelsOverview } from '#core/api/channelRecords.ts'
import { channelsQuery } from '#core/channelsQuery.ts'
import { useCurrentUser } from '#core/session.ts'
import { ScreenState } from '#kit/loading/ScreenState.tsx'
import { TableSkeleton } from '#kit/loading/TableSkeleton.tsx'
import { StatTile } from '#kit/page/StatTile.tsx'
import { TileRow } from '#kit/page/TileRow.tsx'
import { CalendarDaysIcon, NotificationsIcon, PaperAirplaneIcon } from '#locale/brivokUiIcons.ts'
import { formatNumber } from '#locale/formatNumbers.ts'
import { channelTexts } from '#locale/texts/channels.ts'
import { useTexts } from '#locale/translate.ts'
import { PaneGrid } from '../parts/PaneCard.tsx'
import { ChannelList } from './ChannelList.tsx'
import { DeliveryHistory } from './DeliveryHistory.tsx'
import { ScheduledReports } from './ScheduledReports.tsx'
import { WhatsappLinkCard } from './whatsapp/WhatsappLinkCard.tsx'

/**
 * Three channels with one paused give "2 / 3", and an empty list gives "0 / 0".
 */
const formatActiveCount = (list: Array<{ activo: boolean }>) =>
  `${list.filter(({ activo }) => activo).length} / ${list.length}`

/**
 * `overview` is undefined while loading and null after an error. The `&&` hands either one on to
 * the tiles as it is, which keeps the two cases distinct.
 */
function ChannelCounters({ overview }: { overview?: ChannelsOverview | null }) {
  const t = useTexts(channelTexts)
  // Undefined without an overview and 0 when nothing failed; in both cases the tile shows no
  // failure count.
  const failed = overview?.historial.filter(({ ok }) => !ok).length
  return (
    <TileRow>
      <StatTile
        icon={NotificationsIcon}
        label={t('ch.active_channels')}
        value={overview && formatActiveCount(overview.canales)}
      />
      <StatTile
        icon={CalendarDaysIcon}
        label={t('ch.informes')}
        value={overview && formatActiveCount(overview.informes)}
      />
      <StatTile
        icon={PaperAirplaneIcon}
        label={t('ch.recent')}
        value={overview && formatNumber(overview.historial.length)}
        beside={failed ? <span className="text-bad">{t('ch.failed_n', { n: failed })}</span> : undefined}
      />
    </TileRow>
  )
}

export function ChannelsTab() {
  const t = useTexts(channelTexts)
  // False while the user is still unknown, so the administrator's parts and their request wait for
  // the session.
  const isAdmin = useCurrentUser()?.role === 'admin'
  const channels = useQuery({ ...channelsQuery, enabled: isAdmin })
  // The counters get null on an error even if an earlier load left data in the cache, so they
  // don't show old numbers beside a failed query.
  return (
    <div className="@container flex flex-col gap-4">
      {isAdmin && <ChannelCounters overview={channels.isError ? null : channels.data} />}
      <WhatsappLinkCard />
      {isAdmin && (
        <ScreenState query={channels} loading={<TableSkeleton rows={4} cols={2} label={t('ch.loading')} />}>
          {(overview) => (
            <>
              <ChannelList overview={overview} />
              <PaneGrid className="@2xl:grid-cols-[1.15fr_1fr] items-stretch">
                <ScheduledReports reports={overview.informes} />
                <DeliveryHistory deliveries={overview.historial} />
              </PaneGrid>
            </>
          )}
        </ScreenState>
      )}
    </div>
  )
}
