/*
 * Examples of the month-end components with fixture data, each export displaying several states of
 * a component together. Nothing here writes: the handlers are empty and the write objects are
 * permanently idle.
 */
import { LONG_NAME } from '#kit/samples.fixture.ts'
import { CloseAreaCard } from './close/CloseAreaCard.tsx'
import { ClosingWorkspace } from './close/ClosingWorkspace.tsx'
import { ReadinessCard } from './close/ReadinessCard.tsx'
import { ClientCard } from './firm/ClientCard.tsx'
import { OBLIGATION_STATES } from './firm/firmRules.ts'
import { ObligationsCard } from './firm/ObligationsCard.tsx'
import { CLIENT, SUMMARY, sampleFilings } from './monthEnd.fixture.ts'

const doNothing = () => {}
/**
 * Has the fields that the cards read from a write hook. `run` resolves to false, so no write
 * counts as done.
 */
const idle = { run: async () => false, running: undefined, busy: false }

/**
 * The percentages are 0, 50 and 100, from the index times 50. The summaries are the plain one, one
 * without alerts and one that is ready to close.
 */
export const ReadinessOfClosing = () => (
  <div className="grid gap-4">
    {[SUMMARY, { ...SUMMARY, alertas: 0 }, { ...SUMMARY, listo_para_cerrar: true }].map((summary, index) => (
      <ReadinessCard key={index} summary={summary} percent={index * 50} filter="todos" onFilter={doNothing} />
    ))}
  </div>
)

export const AreasOfClosing = () => (
  <div className="grid gap-4 lg:grid-cols-3">
    {SUMMARY.areas.map((area) => (
      <CloseAreaCard key={area.id} area={area} filter="todos" />
    ))}
  </div>
)

/**
 * The first has findings but no summary and displays the plain list. The second has neither and
 * displays the message that nothing is open.
 */
export const ClosingWithoutSummary = () => (
  <div className="grid gap-4">
    <ClosingWorkspace d={{ hallazgos: SUMMARY.areas.flatMap(({ items = [] }) => items) }} />
    <ClosingWorkspace d={{}} />
  </div>
)

/**
 * One filing for each value of OBLIGATION_STATES, followed by `observado`. The long name shows how
 * both cards wrap it.
 */
export const ClientOfFirm = () => (
  <div className="@container grid grid-cols-1 gap-4">
    <ClientCard client={{ ...CLIENT, nombre: LONG_NAME }} companySwitchWrites={idle} />
    <ObligationsCard
      client={{ ...sampleFilings(...OBLIGATION_STATES.map(({ value }) => value), 'observado'), nombre: LONG_NAME }}
      periodo="2026-06"
      filingWrites={idle}
      companySwitchWrites={idle}
      showOutcome={doNothing}
    />
  </div>
)
