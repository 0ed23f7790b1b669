/*
 * Shows the calendar and the status tiles with sample data, including months and groups without
 * payouts.
 */
import { useState } from 'react'
import { CalendarWidget } from './CalendarWidget.tsx'
import { CobrosEstadoWidget } from './CobrosEstadoWidget.tsx'
import { EVERY_STATE, NO_PAYOUTS, PAYOUT_STATUS, sampleCalendar, sampleFullMonth } from './payouts.fixture.ts'

export function EveryState() {
  const [month, setMonth] = useState(EVERY_STATE.mes)
  const [picked, setPicked] = useState('')
  // Only the sample month has payouts. Any other month is built empty, with a total of 0.
  const payload = month === EVERY_STATE.mes ? EVERY_STATE : sampleCalendar({}, month)
  return (
    <>
      <CalendarWidget d={payload} onMes={setMonth} onPick={({ clave }) => setPicked(clave)} />
      <output>{picked}</output>
    </>
  )
}

export const ThreeHundredPayouts = () => <CalendarWidget d={sampleFullMonth('2026-06')} />

/**
 * `banco_hasta` must follow the spread, or the sample's own date would replace the null.
 */
export const EmptyWithoutBank = () => <CalendarWidget d={{ ...sampleCalendar({}), banco_hasta: null }} />

export const Status = () => (
  <div className="space-y-6">
    <CobrosEstadoWidget d={PAYOUT_STATUS} />
    <CobrosEstadoWidget d={NO_PAYOUTS} />
  </div>
)
