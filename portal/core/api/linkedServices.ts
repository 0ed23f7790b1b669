import { del, get, path, post } from './call.ts'
import type { AuthorizationPage, Download, Id } from './commonRecords.ts'

/** The user's own mailboxes, Drive and Figma. */
export const linkedServiceCalls = {
  mail: () => get<{ proveedores: unknown; cuentas: unknown[] }>(path`/mail`),
  startMail: (provider: string) => post<AuthorizationPage>(path`/mail/${provider}/start`),
  deleteMail: (id: Id) => del(path`/mail/${id}`),

  drive: () => get<{ conectado: boolean }>(path`/drive`),
  startDrive: () => post<AuthorizationPage>(path`/drive/start`),
  deleteDrive: () => del(path`/drive`),
  uploadToDrive: (archivo: Id, carpeta: string) =>
    post<{ link?: string; carpeta: string }>(path`/drive/upload`, { archivo, carpeta }),

  figma: () => get(path`/figma`),
  startFigma: () => post<AuthorizationPage>(path`/figma/start`),
  disconnectFigma: () => del(path`/figma`),
  addFigmaDesign: (url: string) => post(path`/figma/designs`, { url }),
  removeFigmaDesign: (id: Id) => del(path`/figma/designs/${id}`),
  previewFigmaDesign: (id: Id) => get(path`/figma/designs/${id}`),
  exportFigma: (reference: Id, format: string) =>
    post<Pick<Download, 'descarga'>>(path`/figma/references/${reference}/export`, { format }),
}
