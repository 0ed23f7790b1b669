import { addDays, businessToday } from '#locale/calendar.ts'
import { widgetValueFormat } from '../valueFormats.ts'
import { ClockWidget } from './ClockWidget.tsx'
import { ProgressWidget } from './ProgressWidget.tsx'

const ROW = 'grid @4xl:grid-cols-4 @md:grid-cols-2 grid-cols-1 gap-6'
const GOALS = [
  [0.78, null],
  [1.35, 'alerta'],
  [0.4, 'atencion'],
  [null, null],
] as const

export const Clocks = () => (
  <div className={ROW}>
    <ClockWidget d={{ zonas: ['UTC', 'Marte/Olimpo', 'America/New_York'] }} />
    {[12, 0, -1].map((days) => (
      <ClockWidget key={days} d={{ objetivo: addDays(businessToday(), days) }} />
    ))}
  </div>
)

export const Progress = () => (
  <div className={ROW}>
    {GOALS.map(([avance, tono]) => (
      <ProgressWidget
        key={avance}
        d={{ valor: avance && avance * 6e7, tono, contra: { titulo: 'Meta', valor: 6e7, avance } }}
        f={widgetValueFormat()}
      />
    ))}
  </div>
)
