import type { AuthSession } from '#core/api/accountRecords.ts'
import type { CompanyEntry, Permission, UserAccess } from '#core/api/sessionRecords.ts'
import { accessByProfile } from './areas/accounts/profiles.ts'
import { newSecret } from './areas/accounts/timeCodes.ts'

export const DEMO_PASSWORD = 'demo-brivok'

/** Who does the office work of a sample company. */
export const administratorOf = ({ staff }: Organisation) => staff?.[1] ?? 'Mariana Ríos'

type Town = [name: string, postalCode: string]

export type Organisation = {
  id: string
  name: string
  country: string
  companies: CompanyEntry[]
  /** Only a sample has papers; an organisation made while the server runs starts empty. */
  sample?: boolean
  /** Of a sample that is smaller than the usual one. Its only legal company has the id `insumos`. */
  size?: number
  /** Where that one is: the seat, another shop and a second warehouse, each with its postal code. */
  towns?: Town[]
  /** Who asks for its payments and approves them. */
  staff?: [asks: string, approves: string]
  personal?: boolean
  requiresTwoStep?: boolean
}

export type User = {
  username: string
  name: string
  password: string
  role: 'admin' | 'member'
  organisation: Organisation
  access?: UserAccess
  systemAdmin?: boolean
  guest?: boolean
  suspended?: boolean
  /** Has signed up and not yet opened the link of the confirmation mail. */
  unverified?: boolean
  /** Has said no to the welcome and help mails. */
  declinesHelpMail?: boolean
  twoStep?: { secret: string; recoveryCodes: string[] }
}

export type Session = {
  id: string
  user: User
  /** The user's own organisation, or the client that an accountant has switched to. */
  organisation: Organisation
  company: string | null
  /** What the user's list of devices shows. Its id is not the session's, which is the secret of the cookie. */
  device?: Omit<AuthSession, 'current'>
}

export function sampleAccounts(): { organisations: Organisation[]; users: User[] } {
  const distributor: Organisation = {
    id: 'cruz-del-sur',
    name: 'Cruz del Sur Insumos',
    country: 'AR',
    sample: true,
    companies: [
      { id: 'insumos', nombre: 'Cruz del Sur Insumos S.A.' },
      { id: 'logistica', nombre: 'Cruz del Sur Logística S.R.L.' },
    ],
  }
  const firm: Organisation = { id: 'estudio-ferreyra', name: 'Estudio Ferreyra', country: 'AR', companies: [] }
  const client = (
    id: string,
    name: string,
    form: string,
    staff: Organisation['staff'],
    ...towns: Town[]
  ): Organisation => ({
    id,
    name,
    country: 'AR',
    sample: true,
    size: 0.2,
    towns,
    staff,
    companies: [{ id: 'insumos', nombre: `${name} ${form}` }],
  })
  const clients = [
    client(
      'los-tilos',
      'Papelera Los Tilos',
      'S.R.L.',
      ['Nélida Ocampo', 'Raúl Tejerina'],
      ['Morón', '1708'],
      ['Castelar', '1712'],
      ['Haedo', '1706'],
    ),
    client(
      'higiene-ribera',
      'Higiene Ribera',
      'S.A.',
      ['Alicia Mansilla', 'Oscar Brizuela'],
      ['Tigre', '1648'],
      ['San Isidro', '1642'],
      ['Pilar', '1629'],
    ),
  ]
  const password = DEMO_PASSWORD
  const colleague = (login: string, name: string, more: Partial<User>): User => ({
    username: `${login}@demo.test`,
    name,
    password,
    role: 'member',
    organisation: distributor,
    ...more,
  })
  const picked = (...permisos: Permission[]) => ({ access: accessByProfile('personalizado', { permisos }) })
  return {
    organisations: [distributor, firm, ...clients],
    users: [
      colleague('admin', 'Mariana Ríos', { role: 'admin', systemAdmin: true }),
      colleague('ventas', 'Tomás Aguirre', picked('ver_facturacion', 'exportar')),
      colleague('impuestos', 'Lucía Benítez', picked('ver_facturacion', 'ver_impuestos')),
      colleague('gerencia', 'Ricardo Salvatierra', {
        role: 'admin',
        systemAdmin: true,
        twoStep: { secret: newSecret(), recoveryCodes: [] },
      }),
      colleague('balances', 'Graciela Montenegro', { access: accessByProfile('contador') }),
      colleague('locales', 'Joaquín Paz', { access: accessByProfile('operador', { comercios: ['101', '102'] }) }),
      colleague('proveedor', 'Noelia Duarte', { access: accessByProfile('proveedor') }),
      colleague('pasante', 'Bruno Etcheverry', { access: accessByProfile('lectura'), suspended: true }),
      { username: 'contador@demo.test', name: 'Esteban Ferreyra', password, role: 'admin', organisation: firm },
    ],
  }
}
