// What the server stores about a company's access to a platform: the names of accounts and sites, but no credentials.
import { searchWords } from '#base/text.ts'
import { asText } from '#base/values.ts'
import type {
  ConnectionAccount,
  ConnectionSiteList,
  CredentialField,
  WaitingConnection,
} from '#core/api/platformRecords.ts'

import type { Organization } from '../../accounts.ts'
import { type Demo, rejectRequest, statePerOwner } from '../../demo.ts'
import { SIGN_IN } from '../platforms/catalogue.ts'
import { platformsOf } from '../platforms.ts'

export const MAIN_ACCOUNT: ConnectionAccount = { cuenta: 'principal', nombre: 'Cuenta principal' }

const BRANCHES = [
  { cuenta: 'principal', nombre: 'Quilmes' },
  { cuenta: 'avellaneda', nombre: 'Avellaneda' },
  { cuenta: 'mayorista', nombre: 'Mayorista' },
]

/** Platforms for which the user has entered the credentials, but whose reader does not exist yet. */
export const waitingConnectionsOf = statePerOwner(({ sample }: Organization): WaitingConnection[] =>
  sample ? [{ platform: 'Ciudad', nombre: 'Banco Ciudad', kind: 'bank', credentials: SIGN_IN }] : [],
)

type PlatformAccess = ConnectionSiteList & { accounts: ConnectionAccount[] }
const accessesOf = statePerOwner((_: Organization) => new Map<string, PlatformAccess>())

export function platformAccessOf(demo: Demo, organization: Organization, code: string): PlatformAccess {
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
