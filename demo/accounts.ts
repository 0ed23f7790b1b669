import type { AuthSession } from '#core/api/accountRecords.ts'
import type { CompanyEntry, Permission, UserAccess } from '#core/api/sessionRecords.ts'
import { createAccessForProfile } from './areas/accounts/profiles.ts'
import { createTotpSecret } from './areas/accounts/totpCodes.ts'

export const DEMO_PASSWORD = 'demo-brivok'

/**
 * Returns the name of the person who manages a sample company's office. Sample records show it as their author or
 * approver.
 */
export const administratorName = ({ staff }: Organization) => staff?.[1] ?? 'Mariana Ríos'

type Town = [name: string, postalCode: string]

export type Organization = {
  id: string
  name: string
  country: string
  companies: CompanyEntry[]
  /**
   * Whether the organization starts with sample records. An organization that is created while the server runs starts
   * empty.
   */
  sample?: boolean
  /**
   * The size of the sample, as a fraction of the usual size. If set, the sample has a single legal company, `insumos`.
   */
  size?: number
  /** The towns of the main office, of another shop and of a second warehouse, each with its postal code. */
  towns?: Town[]
  /** The people who request and approve the organization's payments. */
  staff?: [asks: string, approves: string]
  personal?: boolean
  requiresTwoStep?: boolean
}

export type User = {
  username: string
  name: string
  password: string
  role: 'admin' | 'member'
  organization: Organization
  access?: UserAccess
  systemAdmin?: boolean
  guest?: boolean
  suspended?: boolean
  /** The user has signed up, but has not opened the link in the confirmation mail yet. */
  unverified?: boolean
  /** The user has unsubscribed from the welcome and help mails. */
  declinesHelpMail?: boolean
  twoStep?: { secret: string; recoveryCodes: string[] }
}

export type Session = {
  id: string
  user: User
  /** The user's own organization, or the client that an accountant has switched to. */
  organization: Organization
  company: string | null
  /** The session's entry in the user's list of devices. Its id is not the session id, which is the cookie's secret. */
  device?: Omit<AuthSession, 'current'>
  /** Only for the desktop program and the mobile app: the browser session in which the user allowed the program. */
  browserSession?: Session
}

export function sampleAccounts(): { organizations: Organization[]; users: User[] } {
  const distributor: Organization = {
    id: 'cruz-del-sur',
    name: 'Cruz del Sur Insumos',
    country: 'AR',
    sample: true,
    companies: [
      { id: 'insumos', nombre: 'Cruz del Sur Insumos S.A.' },
      { id: 'logistica', nombre: 'Cruz del Sur Logística S.R.L.' },
    ],
  }
  const firm: Organization = { id: 'estudio-ferreyra', name: 'Estudio Ferreyra', country: 'AR', companies: [] }
  const client = (
    id: string,
    name: string,
    form: string,
    staff: Organization['staff'],
    ...towns: Town[]
  ): Organization => ({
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
    organization: distributor,
    ...more,
  })
  const customAccess = (...permisos: Permission[]) => ({
    access: createAccessForProfile('personalizado', { permisos }),
  })
  return {
    organizations: [distributor, firm, ...clients],
    users: [
      colleague('admin', 'Mariana Ríos', { role: 'admin', systemAdmin: true }),
      colleague('ventas', 'Tomás Aguirre', customAccess('ver_facturacion', 'exportar')),
      colleague('impuestos', 'Lucía Benítez', customAccess('ver_facturacion', 'ver_impuestos')),
      colleague('gerencia', 'Ricardo Salvatierra', {
        role: 'admin',
        systemAdmin: true,
        twoStep: { secret: createTotpSecret(), recoveryCodes: [] },
      }),
      colleague('balances', 'Graciela Montenegro', { access: createAccessForProfile('contador') }),
      colleague('locales', 'Joaquín Paz', {
        access: createAccessForProfile('operador', { comercios: ['101', '102'] }),
      }),
      colleague('proveedor', 'Noelia Duarte', { access: createAccessForProfile('proveedor') }),
      colleague('pasante', 'Bruno Etcheverry', { access: createAccessForProfile('lectura'), suspended: true }),
      { username: 'contador@demo.test', name: 'Esteban Ferreyra', password, role: 'admin', organization: firm },
    ],
  }
}
