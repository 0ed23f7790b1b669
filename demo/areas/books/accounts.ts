import { asText } from '#base/values.ts'
import type { LedgerAccount as AccountRow } from '#core/api/ledgerRecords.ts'
import { createChartOfAccounts } from '../../company/journal/chart.ts'
import type { LedgerAccount } from '../../company/journal/records.ts'
import { rejectRequest } from '../../demo.ts'
import { findById } from '../../routes/requestValues.ts'
import type { Books } from './books.ts'

const TYPES = ['activo', 'pasivo', 'pn', 'ingreso', 'egreso'] as const
const CODE_ORDER = new Intl.Collator('es', { numeric: true })

export const levelOf = ({ code }: LedgerAccount) => code.split('.').length
export const isSubaccountOf = (account: LedgerAccount, group: LedgerAccount) =>
  account.code.startsWith(`${group.code}.`)
export const isIncomeOrExpenseAccount = ({ type }: LedgerAccount) => type === 'ingreso' || type === 'egreso'

export const findAccount = ({ chart }: Books, id: unknown) => findById(chart, id, 'esa cuenta')

const accountsWithEntries = ({ entries }: Books) =>
  new Set(entries.flatMap(({ lines }) => lines.map((line) => line.account)))

export function chartOfAccountsView(books: Books): AccountRow[] {
  const used = accountsWithEntries(books)
  return books.chart.map((account) => ({
    id: account.id,
    codigo: account.code,
    nombre: account.name,
    tipo: account.type,
    naturaleza: account.nature,
    nivel: levelOf(account),
    imputable: account.postable,
    activa: account.active,
    monetaria: account.monetary,
    rubroEeff: account.heading,
    codigoExterno: account.externalCode,
    conMovimientos: used.has(account),
  }))
}

export function adoptStandardChart({ chart, journal, company, owner }: Books) {
  if (chart.length) rejectRequest(409, 'Esta empresa ya tiene su plan de cuentas.')
  journal.chart.push(...createChartOfAccounts(owner, company.money.accounts))
}

function requireValidCode({ chart }: Books, { id, code, type }: LedgerAccount) {
  if (!/^\d+(\.\d+)*$/.test(code))
    rejectRequest(400, 'Escribí el código con números separados por puntos, como 1.1.07.')
  if (chart.some((other) => other.code === code && other.id !== id)) rejectRequest(409, `Ya hay una cuenta ${code}.`)
  const above = code.split('.').slice(0, -1).join('.')
  if (!above) return
  const parent = chart.find((other) => other.code === above && other.id !== id)
  if (!parent || parent.postable) rejectRequest(400, `La cuenta ${above} no existe o no puede tener subcuentas.`)
  if (parent.type !== type) rejectRequest(400, `Elegí el mismo tipo que tiene la cuenta superior, ${parent.name}.`)
}

/** Returns the account with the sent fields changed. */
function mergeSentAccountFields(account: LedgerAccount, sent: Record<string, unknown>): LedgerAccount {
  const text = (field: string, stored: string) => (field in sent ? asText(sent[field]).trim() : stored)
  const flag = (field: string, stored: boolean) => (field in sent ? sent[field] === true : stored)
  return {
    ...account,
    code: text('codigo', account.code),
    name: text('nombre', account.name) || rejectRequest(400, 'Escribí el nombre de la cuenta.'),
    type:
      TYPES.find((type) => type === text('tipo', account.type)) ?? rejectRequest(400, 'Elegí el tipo de la cuenta.'),
    nature: text('naturaleza', account.nature) === 'A' ? 'A' : 'D',
    postable: flag('imputable', account.postable),
    active: flag('activa', account.active),
    monetary: flag('monetaria', account.monetary),
    heading: text('rubroEeff', account.heading),
    externalCode: text('codigoExterno', account.externalCode),
  }
}

const sortChartOfAccounts = ({ journal }: Books) => journal.chart.sort((a, b) => CODE_ORDER.compare(a.code, b.code))

export function addAccount(books: Books, sent: Record<string, unknown>) {
  const id = `propia-${++books.stored.accountsAdded}`
  const blank = { code: '', name: '', heading: '', externalCode: '', postable: true, active: true, monetary: false }
  const account = mergeSentAccountFields({ ...blank, id, company: books.owner, type: 'activo', nature: 'D' }, sent)
  requireValidCode(books, account)
  books.journal.chart.push(account)
  sortChartOfAccounts(books)
  return account
}

export function editAccount(books: Books, account: LedgerAccount, sent: Record<string, unknown>) {
  const next = mergeSentAccountFields(account, sent)
  const differs = (...fields: Array<keyof LedgerAccount>) => fields.some((field) => next[field] !== account[field])
  if (differs('code', 'type', 'nature', 'postable') && accountsWithEntries(books).has(account)) {
    rejectRequest(
      409,
      'Esta cuenta ya tiene movimientos: no se puede cambiar su código, su tipo, su saldo normal ni si es imputable.',
    )
  }
  if (differs('code', 'type', 'postable') && books.chart.some((other) => isSubaccountOf(other, account))) {
    rejectRequest(409, 'Esta cuenta tiene subcuentas: no se puede cambiar su código ni su tipo, ni hacerla imputable.')
  }
  requireValidCode(books, next)
  Object.assign(account, next)
  sortChartOfAccounts(books)
}

export function deleteAccount(books: Books, account: LedgerAccount) {
  if (!account.postable || accountsWithEntries(books).has(account)) {
    rejectRequest(409, 'Solo se puede borrar una cuenta imputable sin movimientos.')
  }
  books.journal.chart.splice(books.journal.chart.indexOf(account), 1)
}
