import { useState } from 'react'
import type { AgendaData } from '#core/api/treasuryRecords.ts'
import { EmptyState } from '#kit/loading/ScreenState.tsx'
import { agendaTexts } from '#locale/texts/dueDates.ts'
import { useTexts } from '#locale/translate.ts'
import { GridOrList, MonthGrid } from '../months/MonthGrid.tsx'
import { MonthNavigation, MonthTitle } from '../months/MonthHeading.tsx'
import { AgendaCell, AgendaDayDialog, AgendaLine } from './agendaDays.tsx'
import { TotalChip } from './TotalChip.tsx'

const TOTALS = [
  ['vencido', 'ag.overdue', 'bad'],
  ['a_vencer', 'ag.to_pay', 'warn'],
  ['pagado', 'ag.paid', 'ok'],
] as const

type Props = {
  d: AgendaData
  /** Asks for another month; the caller brings its data. */
  onMes?: (month: string) => void
  /** The region's when absent. */
  currency?: string
}

export function DueDateAgenda({ d, onMes, currency }: Props) {
  const t = useTexts(agendaTexts)
  const [opened, setOpened] = useState<string>()
  const openDay = d.dias.find(({ fecha }) => fecha === opened)
  const opens = { currency, onOpen: setOpened }

  const list = d.dias.length ? (
    <div className="grid grid-cols-1 gap-1.5">
      {d.dias.map((day) => (
        <AgendaLine key={day.fecha} day={day} {...opens} />
      ))}
    </div>
  ) : (
    <EmptyState>{t('ag.none')}</EmptyState>
  )
  const grid = (
    <MonthGrid d={d} shortHeads>
      {(date) => <AgendaCell {...date} {...opens} />}
    </MonthGrid>
  )
  return (
    <div className="@container space-y-3">
      <div className="flex flex-wrap items-center gap-3">
        {onMes && <MonthNavigation mes={d.mes} hoy={d.hoy} onMes={onMes} />}
        <MonthTitle mes={d.mes} />
        <div className="flex flex-auto flex-wrap justify-end gap-2">
          {TOTALS.map(([group, label, tone]) => (
            <TotalChip
              key={group}
              label={t(label)}
              tone={tone}
              value={d.resumen[group]}
              missing={d.resumen.sin_importe?.[group]}
              currency={currency}
            />
          ))}
        </div>
      </div>
      <GridOrList grid={grid} list={list} />
      {openDay && <AgendaDayDialog day={openDay} currency={currency} onClose={() => setOpened(undefined)} />}
    </div>
  )
}
