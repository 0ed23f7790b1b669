// Answers to requests whose work continues in the background.
import { foldForSearch } from '#base/text.ts'
import type { HistoryRecord } from '#core/chat/historyRecords.ts'
import { addDays } from '#locale/calendar.ts'
import { reasonNotToRun, startJob } from '../../areas/jobs.ts'
import { platformsOf } from '../../areas/platforms.ts'
import { startTask } from '../../areas/tasks.ts'
import { formatVoucherNumber } from '../../company/trade/vouchers.ts'
import { formatMoney, groupAndSortBySum, isInPesos, pluralize, recordsForQuestion } from '../recordsForQuestion.ts'
import { createTrialScriptFields, type Script, type ScriptContext, type Steps, say, toolCall } from '../script.ts'

const BATCH = 10
const ROW_MS = 250
const UNREACHABLE = 'El sitio de ARCA no respondió, y la revisión quedó por la mitad.'

function* reviewAccounts(context: ScriptContext, variant?: 'fails' | 'withheld'): Steps {
  const { sales, isUnpaid, sumOwedCents } = recordsForQuestion(context)
  const debtors = groupAndSortBySum(sales.filter(isInPesos).filter(isUnpaid), ({ customer }) => customer, sumOwedCents)
  const reviewed = variant ? debtors.slice(0, 3) : debtors
  const rows = reviewed.flatMap(({ key: { name }, members, cents }, index): HistoryRecord[] => [
    // Begin each batch with a user's message, because a page of a conversation must start with one.
    ...(index % BATCH
      ? []
      : [{ role: 'user', id: 0, at: context.demo.now(), content: `Seguí desde ${name}.` } as const]),
    { role: 'tool', name: 'consultar_facturacion', args: { que_hago: `Revisé la cuenta de ${name}` }, ok: true },
    {
      role: 'assistant',
      content: `**${name}** debe ${formatMoney(cents)} en ${pluralize(members.length, 'factura')}.`,
    },
  ])
  const fails = variant === 'fails'
  if (fails) rows.push({ role: 'tool', name: 'leer_pagina', ok: false, result: { error: UNREACHABLE } })
  const total = formatMoney(sumOwedCents(reviewed.flatMap(({ members }) => members)))
  yield startTask(context, {
    tipo: 'explorar',
    etiqueta: 'Revisión de cuentas',
    objetivo:
      'Revisar la cuenta de cada cliente con deuda en pesos, del que más debe al que menos.\n\nPara cada uno, anotar el saldo y cuántas facturas siguen abiertas. No cambiar ningún dato.',
    rows,
    ms: Math.max(6000, rows.length * ROW_MS),
    withheld: variant === 'withheld',
    fails,
    ending: fails ? UNREACHABLE : `Revisé ${pluralize(reviewed.length, 'cuenta')}: deben **${total}** en total.`,
  })
  yield say('Un ayudante está revisando las cuentas. Mientras tanto, podemos seguir con otra cosa.')
}

function* findRepeatedInvoices(context: ScriptContext): Steps {
  const invoices = recordsForQuestion(context).sales.filter(({ associated, customer }) => !associated && customer.id)
  const groups = Map.groupBy(invoices, (invoice) =>
    [invoice.customer.id, invoice.date, invoice.currency, invoice.totalCents].join(),
  )
  const repeated = [...groups.values()].filter(({ length }) => length > 1)
  const list = repeated.map((some) => `\n- ${some.map(formatVoucherNumber).join(' y ')}`).join('')
  yield startTask(context, {
    etiqueta: 'Búsqueda de facturas repetidas',
    objetivo: 'Buscar facturas del mismo día, al mismo cliente y por el mismo importe.',
    ms: 8000,
    ending: `Revisé ${pluralize(invoices.length, 'factura')}. ${list ? `Estas parecen repetidas:\n${list}` : 'Ninguna está repetida.'}`,
  })
  yield say('Estoy buscando. Te aviso acá cuando termine.')
}

function* refreshPlatformData({ demo, session: { organization }, words, today }: ScriptContext): Steps {
  const named = platformsOf(organization, demo).find(({ platform, nombre }) =>
    [platform, nombre].some((name) => words.includes(foldForSearch(name))),
  )
  if (!named) return yield say('¿De qué banco o tarjeta? Por ejemplo: «Actualizá los datos de Galicia».')
  const obstacle = reasonNotToRun(demo, organization, named.platform)
  if (obstacle) return yield say(`No pedí los datos de ${named.nombre}. ${obstacle}`)
  const [plataforma, tramo] = [named.nombre, { desde: addDays(today, -7), hasta: today }]
  const { id } = startJob(demo, organization, named.platform, tramo)
  yield toolCall('traer_ahora', { plataforma }, { card: 'actualizacion', id, plataforma, estado: 'en_cola', tramo })
  yield say('Ya pedí los datos de la última semana. Las secciones se actualizan solas cuando lleguen.')
}

const reading = { reads: 'invoices', needs: 'ver_facturacion' } as const

export default [
  {
    ...reading,
    when: /en paralelo.*cuentas?\b/,
    example: 'Revisá en paralelo la cuenta de cada cliente con deuda.',
    steps: (context) => reviewAccounts(context),
  },
  {
    ...reading,
    when: /facturas (repetidas|duplicadas)/,
    example: 'Buscá facturas repetidas.',
    steps: findRepeatedInvoices,
  },
  {
    ...reading,
    ...createTrialScriptFields('tarea fallida'),
    steps: (context) => reviewAccounts(context, 'fails'),
  },
  {
    ...reading,
    ...createTrialScriptFields('tarea reservada'),
    steps: (context) => reviewAccounts(context, 'withheld'),
  },
  {
    when: /actualiza(r|me)? los datos/,
    example: 'Actualizá los datos de Galicia.',
    steps: refreshPlatformData,
  },
] satisfies Script[]
