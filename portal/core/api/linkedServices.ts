import { appliedIfRemoved, del, get, path, post, postReadOnly } from './call.ts'
import type { AuthorizationPage, Download, Id } from './commonRecords.ts'
import { anyRecord, responseWith } from './responseChecks.ts'

export type MailAccountsStatus = {
  /** `disponible` is true if an administrator has enabled the provider. */
  proveedores: Array<{ id: string; nombre: string; disponible: boolean }>
  cuentas: Array<{ proveedor: string; email: string }>
}
export type DriveStatus = { conectado: boolean; email?: string | null; disponible?: boolean }
export type SavedInDrive = { link?: string; carpeta: string }
export type FigmaDesign = { id: string; name: string; url: string }
export type FigmaState = { available: boolean; connected: boolean; account?: string | null; designs?: FigmaDesign[] }
export type FigmaDesignPreview = { preview: string; fonts?: Array<{ family?: string }>; reference: string }

const fetchMailAccounts = () =>
  get(path`/mail`, responseWith<MailAccountsStatus>({ proveedores: 'rows', cuentas: 'rows' }))
const fetchDriveStatus = () => get(path`/drive`, responseWith<DriveStatus>({}))
const fetchFigmaState = () => get(path`/figma`, responseWith<FigmaState>({}))
const fetchFigmaDesigns = async () => (await fetchFigmaState()).designs ?? []

/** Calls for the user's own mailboxes, Google Drive and Figma. */
export const linkedServiceCalls = {
  mail: fetchMailAccounts,
  startMail: (provider: string) => postReadOnly(path`/mail/${provider}/start`, undefined, anyRecord<AuthorizationPage>),
  deleteMail: (provider: string) =>
    del(path`/mail/${provider}`, undefined, {
      wasApplied: async () => (await fetchMailAccounts()).cuentas.every(({ proveedor }) => proveedor !== provider),
    }),

  drive: fetchDriveStatus,
  startDrive: () => postReadOnly(path`/drive/start`, undefined, anyRecord<AuthorizationPage>),
  deleteDrive: () => del(path`/drive`, undefined, { wasApplied: async () => !(await fetchDriveStatus()).conectado }),
  uploadToDrive: (archivo: Id, carpeta: string) =>
    post(path`/drive/upload`, { archivo, carpeta }, { response: responseWith<SavedInDrive>({ carpeta: 'text' }) }),

  figma: fetchFigmaState,
  startFigma: () => postReadOnly(path`/figma/start`, undefined, anyRecord<AuthorizationPage>),
  disconnectFigma: () => del(path`/figma`, undefined, { wasApplied: async () => !(await fetchFigmaState()).connected }),
  /**
   * Adds a design. After a lost response, a design that is not in `designsBefore` must be the new one. Do not compare
   * the URLs, because the server may write them differently.
   */
  addFigmaDesign: (url: string, designsBefore: FigmaDesign[]) =>
    post(
      path`/figma/designs`,
      { url },
      {
        wasApplied: async () =>
          (await fetchFigmaDesigns()).some(({ id }) => designsBefore.every((design) => design.id !== id)),
      },
    ),
  removeFigmaDesign: (id: Id) => del(path`/figma/designs/${id}`, undefined, appliedIfRemoved(id, fetchFigmaDesigns)),
  previewFigmaDesign: (id: Id) => get(path`/figma/designs/${id}`, responseWith<FigmaDesignPreview>({})),
  exportFigma: (reference: Id, format: string) =>
    postReadOnly(
      path`/figma/references/${reference}/export`,
      { format },
      responseWith<Pick<Download, 'descarga'>>({ descarga: 'text' }),
    ),
}
