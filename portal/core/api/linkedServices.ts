import { replyWith } from './answers.ts'
import { ask, del, get, path, post } from './call.ts'
import type { AuthorizationPage, Download, Id } from './commonRecords.ts'

export type MailAccountsStatus = {
  /** `disponible`: an administrator has enabled it. */
  proveedores: Array<{ id: string; nombre: string; disponible: boolean }>
  cuentas: Array<{ proveedor: string; email: string }>
}
export type DriveStatus = { conectado: boolean; email?: string | null; disponible?: boolean }
export type SavedInDrive = { link?: string; carpeta: string }
export type FigmaDesign = { id: string; name: string; url: string }
export type FigmaState = { available: boolean; connected: boolean; account?: string | null; designs?: FigmaDesign[] }
export type FigmaDesignPreview = { preview: string; fonts?: Array<{ family?: string }>; reference: string }

/** The user's own mailboxes, Drive and Figma. */
export const linkedServiceCalls = {
  mail: () => get<MailAccountsStatus>(path`/mail`),
  startMail: (provider: string) => ask<AuthorizationPage>(path`/mail/${provider}/start`),
  deleteMail: (id: Id) => del(path`/mail/${id}`),

  drive: () => get<DriveStatus>(path`/drive`),
  startDrive: () => ask<AuthorizationPage>(path`/drive/start`),
  deleteDrive: () => del(path`/drive`),
  uploadToDrive: (archivo: Id, carpeta: string) =>
    post<SavedInDrive>(
      path`/drive/upload`,
      { archivo, carpeta },
      { answer: replyWith<SavedInDrive>({ carpeta: 'text' }) },
    ),

  figma: () => get<FigmaState>(path`/figma`),
  startFigma: () => ask<AuthorizationPage>(path`/figma/start`),
  disconnectFigma: () => del(path`/figma`),
  addFigmaDesign: (url: string) => post(path`/figma/designs`, { url }),
  removeFigmaDesign: (id: Id) => del(path`/figma/designs/${id}`),
  previewFigmaDesign: (id: Id) => get<FigmaDesignPreview>(path`/figma/designs/${id}`),
  exportFigma: (reference: Id, format: string) =>
    ask<Pick<Download, 'descarga'>>(path`/figma/references/${reference}/export`, { format }),
}
