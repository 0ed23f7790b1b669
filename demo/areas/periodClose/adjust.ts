import { foldText } from '#base/text.ts'
import { asText } from '#base/values.ts'
import type { LedgerAccount } from '../../company/journal/records.ts'
import { isClosed, postEntry } from '../../company/journal/verbs.ts'
import { refuse } from '../../demo.ts'
import { recordDecision } from '../reconciliation/decisions.ts'
import { addGroup, type OpenRun, openRun } from '../reconciliation/ledger.ts'
import { keyOf } from '../reconciliation/lines.ts'
import { adjustments, findException, isLineOf } from './exceptions.ts'

/** By its code, its name, or a part of the name that fits no other. */
function namedAccount(among: LedgerAccount[], typed: unknown) {
  const text = foldText(asText(typed).trim()) || refuse(400, 'Indicá las dos cuentas del asiento.')
  const exact = among.find(({ code, name }) => code === text || foldText(name) === text)
  const [first, second] = among.filter(({ name }) => foldText(name).includes(text))
  if (!exact && second)
    refuse(400, `Hay varias cuentas con «${asText(typed)}». Escribí su código, como ${second.code}.`)
  return exact ?? first
}

function accountsOf({ company, run }: OpenRun, body: Record<string, unknown>) {
  const chart = company.journal.chart.filter((account) => account.company === run.company && account.postable)
  const own = chart.find(({ id }) => id === run.account?.id)
  const unknown = (typed: unknown) => `No encontramos «${asText(typed)}» en el plan de cuentas.`
  const bank =
    namedAccount(own ? [own] : chart, body.cuentaBanco) ??
    refuse(400, own ? `La cuenta de esta conciliación es ${own.code} ${own.name}.` : unknown(body.cuentaBanco))
  const offset = namedAccount(chart, body.cuentaContrapartida) ?? refuse(400, unknown(body.cuentaContrapartida))
  if (offset === bank) refuse(400, 'La contrapartida tiene que ser otra cuenta.')
  return { bank, offset }
}

/** Books what only the bank knows, or takes back what only the books do. The two then make a group. */
export function adjust(open: OpenRun, body: Record<string, unknown>) {
  const { company, run, scope, ledger } = open
  const { line, item } = findException(open, body)
  if (item.ledgerEntryId) refuse(409, 'Esa partida ya tiene su asiento de ajuste.')
  const { bank, offset } = accountsOf(open, body)
  const received = line.side === 'banco' ? line.cents : -run.sign * line.cents
  const [debited, credited] = received > 0 ? [bank, offset] : [offset, bank]
  const cents = Math.abs(received)
  const author = scope.session.user.name
  const entry = postEntry(company, {
    company: run.company,
    date: isClosed(company.journal, { company: run.company, date: line.date }) ? scope.today : line.date,
    text: asText(body.glosa),
    createdBy: author,
    lines: [
      { account: debited, text: '', debitCents: cents, creditCents: 0 },
      { account: credited, text: '', debitCents: 0, creditCents: cents },
    ],
  })
  adjustments(open).set(keyOf(line), entry)
  ledger.close.classified.set(keyOf(line), { causa: item.causa })

  const now = openRun(scope, run)
  const members = now.lines.filter((one) => !now.groupOf(one) && (keyOf(one) === keyOf(line) || isLineOf(entry, one)))
  if (members.length > 1) {
    const title = `Asiento de ajuste ${entry.number}`
    recordDecision(open, 'conciliar', addGroup(ledger, { title, manual: true, author, confirmed: true, members }))
  }
  return { accion: 'asiento_de_ajuste', asiento: { numero: entry.number } }
}
