/*
 * Shows the due dates of one month as a grid or a list, with totals per state above. The data
 * comes entirely from the caller, and choosing another month just reports it through onMes. The
 * component itself remembers only which date is open. Grid cells and list rows set that same date,
 * and the dialog appears when the current data has a day for it.
 */
import { useState } from 'react'
import type { AgendaData } from '#core/api/treasuryRecords.ts'
import { EmptyState } from '#kit/loading/ScreenState.tsx'
import { agendaTexts } from '#locale/texts/dueDates.ts'
import { useTexts } from '#locale/translate.ts'
import { GridOrList, MonthGrid } from '../months/MonthGrid.tsx'
import { MonthNavigation, MonthTitle } from '../months/MonthHeading.tsx'
import { AgendaCell, AgendaDayDialog, AgendaRow } from './agendaDays.tsx'
import { TotalChip } from './TotalChip.tsx'

/**
 * The first entry is the key in resumen and sin_importe, the second a text key and the third the
 * chip's tone. With as const they stay literal types, so a wrong key fails when types are checked.
 */
const TOTALS = [
  ['vencido', 'ag.overdue', 'bad'],
  ['a_vencer', 'ag.to_pay', 'warn'],
  ['pagado', 'ag.paid', 'ok'],
] as const

type Props = {
  /** The due dates of one month. */
  d: AgendaData
  /** Called when the user chooses another month. The caller loads its data. */
  onMes?: (month: string) => void
  /** The currency of the amounts. By default, the region's. */
  currency?: string
}

export function DueDateAgenda({ d: payload, onMes, currency }: Props) {
  const t = useTexts(agendaTexts)
  const [openDate, setOpenDate] = useState<string>()
  // The day is looked up again on each render instead of being stored. The dialog therefore shows
  // current data, and disappears when a newly loaded month has no such date.
  const openDay = payload.dias.find(({ fecha }) => fecha === openDate)
  // Shared by the cells and the rows, so both open the same dialog and use the same currency.
  const dayProps = { currency, onOpen: setOpenDate }

  // The message for an empty month replaces only the list; the grid still shows its days.
  const list = payload.dias.length ? (
    <div className="grid grid-cols-1 gap-1.5">
      {payload.dias.map((day) => (
        <AgendaRow key={day.fecha} day={day} {...dayProps} />
      ))}
    </div>
  ) : (
    <EmptyState>{t('ag.none')}</EmptyState>
  )
  const grid = (
    <MonthGrid month={payload} shortHeads>
      {(date) => <AgendaCell {...date} {...dayProps} />}
    </MonthGrid>
  )
  return (
    <div className="@container space-y-3">
      <div className="flex flex-wrap items-center gap-3">
        {onMes && <MonthNavigation mes={payload.mes} hoy={payload.hoy} onMes={onMes} />}
        <MonthTitle mes={payload.mes} />
        <div className="flex flex-auto flex-wrap justify-end gap-2">
          {TOTALS.map(([group, label, tone]) => (
            <TotalChip
              key={group}
              label={t(label)}
              tone={tone}
              value={payload.resumen[group]}
              missing={payload.resumen.sin_importe?.[group]}
              currency={currency}
            />
          ))}
        </div>
      </div>
      <GridOrList grid={grid} list={list} />
      {openDay && <AgendaDayDialog day={openDay} currency={currency} onClose={() => setOpenDate(undefined)} />}
    </div>
  )
}
