/*
 * Creates the sample pipeline of an organization. Deals are drafted stage by stage, sorted by
 * creation day and only then given ids, and each deal adds its activities as it is stored. The
 * write routes later change the returned lists in place, so `statePerOwner` wraps the function
 * that fills them.
 */
import type { CrmStage } from '#core/api/crm.ts'
import { addDays } from '#locale/calendar.ts'
import { isOpenStage, stageOf } from '#workspaces/shared/crm.ts'
import type { Organization } from '../../accounts.ts'
import { companyOf } from '../../company/company.ts'
import { createRandomGenerator, type Random } from '../../company/random.ts'
import { nextId } from '../../company/trade/newRecords.ts'
import type { Customer } from '../../company/trade/records.ts'
import { statePerOwner } from '../../demo.ts'
import type { Activity, Deal, Pipeline } from './records.ts'

/** How many of sixty deals are in each stage. */
const DEALS_PER_STAGE: Record<CrmStage, number> = {
  lead: 15,
  qualified: 12,
  proposal: 10,
  negotiation: 7,
  won: 10,
  lost: 6,
}
const SELLERS = ['Tomás Aguirre', 'Lucía Ferreyra', 'Martín Sosa', 'Carla Benítez']
const PROSPECTS = [
  'Clínica Los Aromos',
  'Hotel Bahía Serena',
  'Colegio del Parque',
  'Frigorífico El Ombú',
  'Club Ribera Sur',
]
const DEALS = [
  'Abono de limpieza',
  'Provisión de resmas',
  'Cajas a medida',
  'Film para depósito',
  'Descartables de comedor',
  'Dispensadores en comodato',
  'Bolsas impresas',
]
const REACH = [
  'por un año',
  'para la casa central',
  'para las sucursales',
  'de temporada',
  'para la planta nueva',
  'por seis meses',
]
const LONG_TITLE =
  'Licitación privada de insumos de limpieza, papelería y embalaje para las nueve sedes, con entregas semanales por un año'
const SOURCES = ['Referido', 'Web', 'WhatsApp', 'Evento', 'Cliente actual', '']
const LOSSES = ['Precio', 'Eligió a otro proveedor', 'Postergó la compra']
/**
 * The kind, title and body of the pending activity that an open deal can get.
 */
const NEXT_STEPS = [
  ['call', 'Confirmar las cantidades', 'Preguntar por compras, antes del mediodía.'],
  ['task', 'Enviar presupuesto actualizado', ''],
  ['meeting', 'Visitar el depósito', 'Llevar muestras.'],
  ['whatsapp', 'Consultar si vieron la propuesta', ''],
  ['email', 'Mandar las fichas técnicas', ''],
] as const
/**
 * The due dates of the activities, in days from today. They are used in turn, so that some activities are always
 * overdue, some due today and some later.
 */
const DUE_IN_DAYS = [-3, 0, 2, 5, 9, 0, 1, 14, -1, 7, 4]

/**
 * The draws come one after another from a shared generator, so adding or moving one changes the
 * sample data after it.
 */
function sampleDeal(random: Random, stage: CrmStage, customers: Customer[], today: string, index: number) {
  // Every seventh deal is in dollars. Among sixty deals these are nine, with at least one in each
  // stage. Their amounts go from 1,500 to 18,000 dollars, and the others from 400,000 to 9,000,000
  // pesos, all stored in cents.
  const inDollars = index % 7 === 3
  // Open deals are expected to close in the future, and closed ones did so in the past.
  const closesIn = isOpenStage(stage) ? random.between(2, 75) : -random.between(1, 60)
  // A won deal needs a customer. The others can belong to a prospect, and every fifth index
  // without a customer has no name at all.
  const customer = stage === 'won' || random.chance(0.7) ? random.pickFavoringFirst(customers) : null
  // `createdOn` counts back from the closing day if that is past, otherwise from today. With a
  // draw of 30, a deal closed 20 days ago was created 50 days ago, and an open one 30 days ago. No
  // deal is created after it closed.
  return {
    title: index === 30 ? LONG_TITLE : `${random.pick(DEALS)} ${random.pick(REACH)}`,
    customer,
    prospect: customer || index % 5 === 0 ? '' : random.pick(PROSPECTS),
    stage,
    amountCents: inDollars ? random.between(15, 180) * 10_000 : random.between(40, 900) * 1_000_000,
    currency: inDollars ? 'USD' : 'ARS',
    probability: stageOf(stage).probability,
    expectedClose: stage === 'lead' && random.chance(0.5) ? null : addDays(today, closesIn),
    owner: index % 20 === 5 ? '' : random.pick(SELLERS),
    source: random.pick(SOURCES),
    lostReason: stage === 'lost' ? random.pick(LOSSES) : '',
    notes: '',
    createdOn: addDays(today, Math.min(closesIn, 0) - random.between(10, 50)),
    archived: false,
  } satisfies Omit<Deal, 'id'>
}

export const pipelineOf = statePerOwner((organization: Organization, demo): Pipeline => {
  const [deals, activities]: [Deal[], Activity[]] = [[], []]
  const customers = companyOf(organization, demo).trade.customers.filter(({ active }) => active)
  // Without active customers there is nobody to pick for a won deal, so the pipeline stays empty.
  if (!organization.sample || !customers.length) return { deals, activities }
  const [random, today] = [createRandomGenerator(`${organization.id} pipeline`), demo.today()]
  // The index runs on across the stages, so the rules that depend on it are spread over all of
  // them. Sorting by creation day gives the order that `Pipeline` promises.
  const drafts = Object.entries(DEALS_PER_STAGE)
    .flatMap(([stage, count]) => Array<CrmStage>(demo.large ? count * 10 : count).fill(stage as CrmStage))
    .map((stage, index) => sampleDeal(random, stage, customers, today, index))
    .sort((a, b) => a.createdOn.localeCompare(b.createdOn))

  // Counts only pending activities, so that no due date is skipped. The first is three days
  // overdue, the second is due today, and the twelfth starts the list again.
  let planned = 0
  for (const draft of drafts) {
    const deal = { ...draft, id: nextId('opo', deals) }
    deals.push(deal)
    // The customer stays null because it is read through the deal. Using the deal's creation day
    // keeps the activities sorted oldest first as well.
    const addActivity = (words: Pick<Activity, 'kind' | 'title' | 'body' | 'dueDate' | 'done'>) =>
      activities.push({
        ...words,
        id: nextId('act', activities),
        deal,
        customer: null,
        owner: deal.owner,
        createdOn: deal.createdOn,
      })
    if (deal.stage !== 'lead')
      addActivity({ kind: 'call', title: 'Primer contacto', body: '', dueDate: deal.createdOn, done: true })
    // Closed deals get no next step, and about four in ten open ones do.
    if (!isOpenStage(deal.stage) || random.chance(0.4)) continue
    const [kind, title, body] = random.pick(NEXT_STEPS)
    addActivity({
      kind,
      title,
      body,
      dueDate: addDays(today, DUE_IN_DAYS[planned++ % DUE_IN_DAYS.length] ?? 0),
      done: false,
    })
  }
  return { deals, activities }
})
