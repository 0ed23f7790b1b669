import { listIn, names, replyWith } from './answers.ts'
import { del, get, path, post, removes } from './call.ts'
import type { Id } from './commonRecords.ts'

export type FirmCompany = { org_id: Id; nombre: string; actual?: boolean }
export type AccountingFirm = { empresas: FirmCompany[]; tope: number }
export type Company = { id: string; nombre: string; registros: number }

export type Announcement = {
  id: string
  title: string
  body: string
  example?: string
  label?: string
  href?: string
}

/** An outside AI program that reads the company's data on a user's behalf. */
export type ConnectedAiApp = {
  id: string
  nombre: string
  permisos: string[]
  conectada: string
  ultimo_uso: string | null
}
export type ConnectorUsageEntry = { accion: string; ok: boolean; app: string; persona: string; cuando: string }

export const organizationCalls = {
  estudio: () => get(path`/estudio`, replyWith<AccountingFirm>({ empresas: 'rows' })),
  /** After a lost answer the new company is the one that was not there: names may be alike, and are written anew. */
  async estudioSumar(nombre: string) {
    const read = async () => (await get(path`/estudio`, replyWith<AccountingFirm>({ empresas: 'rows' }))).empresas
    const before = (await read()).map(({ org_id }) => org_id)
    const seen = async () => (await read()).find((company) => !before.includes(company.org_id))
    return post(path`/estudio/empresas`, { nombre }, { seen, answer: replyWith<FirmCompany>({ nombre: 'text' }) })
  },
  estudioCambiar: (orgId: Id) => post(path`/estudio/cambiar`, { org_id: orgId }, { reads: true }),
  sociedades: () => get(path`/sociedades`, names<Company>),

  announcements: () =>
    get(path`/announcements`, replyWith<{ announcements: Announcement[] }>({ announcements: 'rows' })),
  readAnnouncement: (id: Id) => post(path`/announcements/${id}/read`),

  connectedApps: () => get(path`/conectores/apps`, listIn<ConnectedAiApp>('apps')),
  disconnectApp: (id: Id) => del(path`/conectores/apps/${id}`, undefined, removes(id, organizationCalls.connectedApps)),
  connectorUsage: () => get(path`/conectores/auditoria`, listIn<ConnectorUsageEntry>('usos')),
}
