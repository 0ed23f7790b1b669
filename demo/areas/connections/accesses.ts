// What the server stores of the access to a platform: the names of its accounts and sites, never what the user typed.
import { searchWords } from '#base/text.ts'
import { asText } from '#base/values.ts'
import type {
  ConnectionAccount,
  ConnectionSiteList,
  CredentialField,
  WaitingConnection,
} from '#core/api/platformRecords.ts'

import type { Organization } from '../../accounts.ts'
import { type Demo, rejectRequest, stateOf } from '../../demo.ts'
import { SIGN_IN } from '../platforms/catalogue.ts'
import { platformsOf } from '../platforms.ts'

export const MAIN_ACCOUNT: ConnectionAccount = { cuenta: 'principal', nombre: 'Cuenta principal' }

const BRANCHES = [
  { cuenta: 'principal', nombre: 'Quilmes' },
  { cuenta: 'avellaneda', nombre: 'Avellaneda' },
  { cuenta: 'mayorista', nombre: 'Mayorista' },
]

/** Platforms whose access was entered, but whose reader is still to be written. */
export const waitingConnectionsOf = stateOf(({ sample }: Organization): WaitingConnection[] =>
  sample ? [{ platform: 'Ciudad', nombre: 'Banco Ciudad', kind: 'bank', credentials: SIGN_IN }] : [],
)

type Access = ConnectionSiteList & { accounts: ConnectionAccount[] }
const accessesOf = stateOf((_: Organization) => new Map<string, Access>())

export function platformAccessOf(demo: Demo, organization: Organization, code: string): Access {
  const accesses = accessesOf(organization, demo)
  const known = accesses.get(code)
  if (known) return known
  const saved = [
    ...platformsOf(organization, demo).filter(({ conectada }) => conectada),
    ...waitingConnectionsOf(organization, demo),
  ].some(({ platform }) => platform === code)
  const accounts = saved ? structuredClone(code === 'PrismaStandard' ? BRANCHES : [MAIN_ACCOUNT]) : []
  const access = {
    accounts,
    sitios: [`empresas.${searchWords(code).replaceAll(' ', '')}.example`],
    confirmados: saved,
  }
  accesses.set(code, access)
  return access
}

export function requireCompleteFields(fields: CredentialField[], values: Record<string, unknown>) {
  const missing = fields.find(({ key, required, desafio }) => required && !desafio && !asText(values[key]).trim())
  if (missing) rejectRequest(400, `Falta completar: ${missing.label}.`)
}
