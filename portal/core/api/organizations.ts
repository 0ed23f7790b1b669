import { appliedIfRemoved, del, get, path, post } from './call.ts'
import type { Id } from './commonRecords.ts'
import { listIn, responseWith, validRows } from './responseChecks.ts'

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
  estudio: () => get(path`/estudio`, responseWith<AccountingFirm>({ empresas: 'rows' })),
  /**
   * Adds a company. After a lost response, a company that was not in the list before must be the new one. Do not
   * compare the names: they may repeat, and the server may write them differently.
   */
  async estudioSumar(nombre: string) {
    const fetchCompanies = async () =>
      (await get(path`/estudio`, responseWith<AccountingFirm>({ empresas: 'rows' }))).empresas
    const before = (await fetchCompanies()).map(({ org_id }) => org_id)
    const wasApplied = async () => (await fetchCompanies()).find((company) => !before.includes(company.org_id))
    return post(
      path`/estudio/empresas`,
      { nombre },
      { wasApplied, response: responseWith<FirmCompany>({ nombre: 'text' }) },
    )
  },
  estudioCambiar: (orgId: Id) => post(path`/estudio/cambiar`, { org_id: orgId }, { readOnly: true }),
  sociedades: () => get(path`/sociedades`, validRows<Company>),

  announcements: () =>
    get(path`/announcements`, responseWith<{ announcements: Announcement[] }>({ announcements: 'rows' })),
  readAnnouncement: (id: Id) => post(path`/announcements/${id}/read`),

  connectedApps: () => get(path`/conectores/apps`, listIn<ConnectedAiApp>('apps')),
  disconnectApp: (id: Id) =>
    del(path`/conectores/apps/${id}`, undefined, appliedIfRemoved(id, organizationCalls.connectedApps)),
  connectorUsage: () => get(path`/conectores/auditoria`, listIn<ConnectorUsageEntry>('usos')),
}
