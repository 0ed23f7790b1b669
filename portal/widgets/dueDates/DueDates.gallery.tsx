/*
 * Gallery examples of the agenda and the timeline, built from fixture data. The agenda can be
 * navigated, the timeline is shown in a widget card in dollars, and once more without items.
 */
import { useState } from 'react'
import { WidgetCard } from '../WidgetCard.tsx'
import { sampleWidget } from '../widgets.fixture.ts'
import { DueDateAgenda } from './DueDateAgenda.tsx'
import { AGENDA, TIMELINE } from './dueDates.fixture.ts'
import { TimelineChart } from './TimelineChart.tsx'

export function Agenda() {
  const [mes, setMonth] = useState(AGENDA.mes)
  // Other months have no sample data, so they keep the remaining fields of AGENDA but get no days
  // and zero totals.
  const empty = { ...AGENDA, mes, dias: [], resumen: { vencido: 0, a_vencer: 0, pagado: 0 } }
  return <DueDateAgenda d={mes === AGENDA.mes ? AGENDA : empty} onMes={setMonth} />
}

export const TimelineInDollars = () => (
  <WidgetCard
    w={sampleWidget('cronograma', 'Por cobrar', { cronograma: TIMELINE }, { moneda: 'USD' })}
    preview
    interactiveSnapshot
  />
)

export const EmptyTimeline = () => <TimelineChart d={{ ...TIMELINE, items: [] }} />
