// Three views of a day in the agenda: a cell of the month's grid, a row of the list, and a dialog.
import { joinWithDots } from '#base/text.ts'
import type { AgendaDay, AgendaItem } from '#core/api/treasuryRecords.ts'
import { PlatformBadge } from '#core/platforms/PlatformBadge.tsx'
import { classNames } from '#core/ui/classNames.ts'
import { Dialog } from '#kit/dialogs/Dialog.tsx'
import { formatDate } from '#locale/formatDates.ts'
import { formatCompact, formatMoney, MISSING } from '#locale/formatNumbers.ts'
import { useLanguage } from '#locale/language.ts'
import { platformInitials } from '#locale/platformLogos.ts'
import { agendaTexts } from '#locale/texts/dueDates.ts'
import { calendarTexts } from '#locale/texts/payouts.ts'
import { widgetTexts } from '#locale/texts/widgets.ts'
import { useTexts } from '#locale/translate.ts'
import { DueStatePill, dueStateLabel } from '../dueStates.tsx'
import { incompleteTotalTextKey, MissingAmountBadge } from '../months/MissingAmountBadge.tsx'
import { dayOfMonth, type GridDate } from '../months/MonthGrid.tsx'
import { formatMonthName } from '../months/MonthHeading.tsx'
import { dueStateClasses, formatDueDateCount } from './dueStateClasses.ts'

const MAX_ITEMS_IN_CELL = 2
const MAX_LOGOS_IN_ROW = 3

type DayProps = { day: AgendaDay; currency?: string }
type OpenProps = { currency?: string; onOpen: (day: string) => void }

const countMissingAmounts = ({ items }: AgendaDay) => items.filter(({ importe }) => importe == null).length

/** Adds the index for use as the React key, because the number of a document may be missing or repeated. */
const addIndexes = (items: AgendaItem[]) => items.map((item, index) => ({ item, index }))

const PlatformLogo = ({ item, size }: { item: AgendaItem; size: number }) => (
  <PlatformBadge platform={item.codigo} size={size} fallback={platformInitials(item.plataforma ?? '')} />
)

const DayTotal = ({ day, currency }: DayProps) => (
  <span className="mt-auto flex flex-wrap items-center justify-end gap-x-1">
    <b className="figures">{formatMoney(day.total, currency)}</b>
    <MissingAmountBadge count={countMissingAmounts(day)} total={day.total} />
  </span>
)

export function AgendaCell({ fecha, day, holiday, isToday, currency, onOpen }: GridDate<AgendaDay> & OpenProps) {
  const t = useTexts(agendaTexts, widgetTexts)
  const items = day?.items ?? []
  return (
    <button
      type="button"
      disabled={!day}
      onClick={() => onOpen(fecha)}
      className={classNames(
        'flex size-full min-h-21 flex-col gap-1 p-2 text-left text-caption -outline-offset-2 transition',
        day && `${dueStateClasses(day.estado).tint} hover:inset-ring hover:inset-ring-ink/25`,
        isToday && 'ring-[1.5px] ring-accent ring-inset',
      )}
    >
      <span
        className={classNames(
          'figures',
          day ? 'font-bold' : 'text-muted',
          holiday && 'text-bad',
          isToday && 'font-bold text-accent',
        )}
      >
        {dayOfMonth(fecha)}
      </span>
      {holiday && (
        <span title={holiday} className="-mt-1 w-0 min-w-full truncate text-bad text-pill uppercase tracking-wide">
          {holiday}
        </span>
      )}
      {addIndexes(items.slice(0, MAX_ITEMS_IN_CELL)).map(({ item, index }) => (
        <span key={index} title={item.plataforma} className="flex items-center gap-1.5">
          <PlatformLogo item={item} size={22} />
          <span className="sr-only">{`${item.plataforma}, ${dueStateLabel(item.estado, t)}`}</span>
          <span className="figures flex-1">{item.importe == null ? MISSING : formatCompact(item.importe)}</span>
          <span className={`size-1.5 shrink-0 rounded-full ${dueStateClasses(item.estado).dot}`} />
        </span>
      ))}
      {items.length > MAX_ITEMS_IN_CELL && (
        <span className="text-muted">{`+${items.length - MAX_ITEMS_IN_CELL} ${t('ag.more')}`}</span>
      )}
      {day && <DayTotal day={day} currency={currency} />}
    </button>
  )
}

export const AgendaRow = ({ day, currency, onOpen }: DayProps & OpenProps) => (
  <button
    type="button"
    onClick={() => onOpen(day.fecha)}
    className={`flex w-full items-center gap-3 rounded-control border border-edge px-3 py-2 text-compact ${dueStateClasses(day.estado).tint}`}
  >
    <span className="grid w-8 shrink-0 text-center">
      <span className="figures text-heading leading-6">{dayOfMonth(day.fecha)}</span>
      <span className="text-muted text-pill">{formatMonthName(day.fecha, useLanguage()).slice(0, 3)}</span>
    </span>
    <span className="flex flex-1 gap-0.5">
      {addIndexes(day.items.slice(0, MAX_LOGOS_IN_ROW)).map(({ item, index }) => (
        <PlatformLogo key={index} item={item} size={24} />
      ))}
      <span className="sr-only">{day.items.map(({ plataforma }) => plataforma).join(', ')}</span>
    </span>
    <span className="grid justify-items-end gap-0.5">
      <DayTotal day={day} currency={currency} />
      <DueStatePill state={day.estado} />
    </span>
  </button>
)

export function AgendaDayDialog({ day, currency, onClose }: DayProps & { onClose: () => void }) {
  const t = useTexts(agendaTexts, calendarTexts)
  return (
    <Dialog
      title={`${t('ag.day_title')} ${formatDate(day.fecha)}`}
      subtitle={joinWithDots(
        formatDueDateCount(day.items.length, t),
        formatMoney(day.total, currency),
        countMissingAmounts(day) && t(incompleteTotalTextKey(day.total)),
      )}
      onClose={onClose}
      className="w-[min(520px,100vw-32px)]"
      bodyClassName="py-2"
    >
      <ul className="divide-y divide-line">
        {addIndexes(day.items).map(({ item, index }) => (
          <li key={index} className="flex items-center gap-3 py-2.5">
            <PlatformLogo item={item} size={28} />
            <div className="wrap-anywhere min-w-0 flex-1">
              <p className="font-semibold">{item.plataforma}</p>
              <p className="text-caption text-muted">{item.numero}</p>
            </div>
            <div className="grid justify-items-end gap-0.5">
              <p className="figures font-semibold">{formatMoney(item.importe, currency)}</p>
              <DueStatePill state={item.estado} />
            </div>
          </li>
        ))}
      </ul>
    </Dialog>
  )
}
