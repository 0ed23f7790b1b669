import { ignoreDoubleClick } from '#base/clicks.ts'
import type { MailAttachment } from '#core/api/outgoingMailRecords.ts'
import { apiUrl, path } from '#core/api/path.ts'

export const PDF_FILE_PATTERN = /\.pdf$/i
export const IMAGE_FILE_PATTERN = /\.(png|jpe?g|webp|gif|bmp)$/i
export const TEXT_FILE_PATTERN = /\.(txt|csv|tsv|log|md)$/i

export const fileKindBadge = (name: string) => /\.([a-z0-9]{2,6})$/i.exec(name.trim())?.[1]?.toUpperCase() ?? 'ARCHIVO'

/** Returns the URL that shows the file in the browser instead of downloading it. */
export const inlineAttachmentUrl = ({ id }: MailAttachment) => apiUrl(path`/exports/${id}?inline=1`)

/** Returns the props of a link that downloads the file. */
export const propsForDownloadLink = ({ id, name }: MailAttachment) => ({
  href: apiUrl(path`/exports/${id}`),
  download: name,
  onClick: ignoreDoubleClick,
})
