import type { OfficeView } from '#core/api/fileRecords.ts'
import { extensionLabel } from '../files/fileIcons.ts'

/** The file to preview. If it is not stored in a conversation, it has no ids but only a download URL (`descarga`). */
export type PreviewedFile = {
  conversationId?: string
  fileId?: string
  nombre: string
  formato?: string
  detalle?: string
  descarga?: string
}

export const isPdf = ({ nombre, formato }: PreviewedFile) => formato?.toLowerCase() === 'pdf' || /\.pdf$/i.test(nombre)

export const isPicture = ({ nombre, formato }: PreviewedFile) =>
  /^(PNG|JPE?G|WEBP|GIF|SVG)$/.test(extensionLabel(nombre, formato))

export const slidesOf = ({ diapositivas, lineas }: OfficeView) => (diapositivas?.length ? diapositivas : [lineas])
