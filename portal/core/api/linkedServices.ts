import { anyRecord, replyWith } from './answers.ts'
import { ask, del, get, path, post, removes } from './call.ts'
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

const mail = () => get(path`/mail`, replyWith<MailAccountsStatus>({ proveedores: 'rows', cuentas: 'rows' }))
const drive = () => get(path`/drive`, replyWith<DriveStatus>({}))
const figma = () => get(path`/figma`, replyWith<FigmaState>({}))
const designs = async () => (await figma()).designs ?? []

/** The user's own mailboxes, Drive and Figma. */
export const linkedServiceCalls = {
  mail,
  startMail: (provider: string) => ask(path`/mail/${provider}/start`, undefined, anyRecord<AuthorizationPage>),
  deleteMail: (provider: string) =>
    del(path`/mail/${provider}`, undefined, {
      seen: async () => (await mail()).cuentas.every(({ proveedor }) => proveedor !== provider),
    }),

  drive,
  startDrive: () => ask(path`/drive/start`, undefined, anyRecord<AuthorizationPage>),
  deleteDrive: () => del(path`/drive`, undefined, { seen: async () => !(await drive()).conectado }),
  uploadToDrive: (archivo: Id, carpeta: string) =>
    post(path`/drive/upload`, { archivo, carpeta }, { answer: replyWith<SavedInDrive>({ carpeta: 'text' }) }),

  figma,
  startFigma: () => ask(path`/figma/start`, undefined, anyRecord<AuthorizationPage>),
  disconnectFigma: () => del(path`/figma`, undefined, { seen: async () => !(await figma()).connected }),
  /** After a lost answer it is the one that was not `known`: the server may write its address in another way. */
  addFigmaDesign: (url: string, known: FigmaDesign[]) =>
    post(
      path`/figma/designs`,
      { url },
      { seen: async () => (await designs()).some(({ id }) => known.every((design) => design.id !== id)) },
    ),
  removeFigmaDesign: (id: Id) => del(path`/figma/designs/${id}`, undefined, removes(id, designs)),
  previewFigmaDesign: (id: Id) => get(path`/figma/designs/${id}`, replyWith<FigmaDesignPreview>({})),
  exportFigma: (reference: Id, format: string) =>
    ask(
      path`/figma/references/${reference}/export`,
      { format },
      replyWith<Pick<Download, 'descarga'>>({ descarga: 'text' }),
    ),
}
