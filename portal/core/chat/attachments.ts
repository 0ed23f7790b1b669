import { asList, asRecord } from '#base/values.ts'

export type AttachmentInfo = { name: string; type: string; size: number }

export type Attachment = AttachmentInfo & {
  /** The content, if the caller has already converted the file to text. Empty if the file itself is sent. */
  text: string
  /** Set if the file still has to be uploaded. */
  file?: File
}

const MIB = 1024 * 1024

const KINDS = [
  { kind: 'pdf', ending: /\.pdf$/i, limit: 30 * MIB },
  { kind: 'office', ending: /\.(xlsx|docx|pptx)$/i, limit: 40 * MIB },
  { kind: 'legacyOffice', ending: /\.(xls|doc|ppt|rtf|odt|ods|odp)$/i, limit: 40 * MIB },
  { kind: 'zip', ending: /\.zip$/i, limit: 40 * MIB },
  { kind: 'gzip', ending: /\.gz$/i, limit: 20 * MIB },
  { kind: 'audio', ending: /\.(mp3|m4a|wav|ogg|oga|opus|flac|aac|weba)$/i, limit: 20 * MIB },
  { kind: 'video', ending: /\.(mp4|mov|mkv|avi|webm|m4v|3gp)$/i, limit: 64 * MIB },
  { kind: 'image', ending: /\.(png|jpe?g|webp|gif|bmp|avif|svg)$/i, limit: 20 * MIB },
] as const
const OTHER = { kind: 'other', limit: 20 * MIB } as const

const findFileKind = (name: string) => KINDS.find(({ ending }) => ending.test(name)) ?? OTHER

export type AttachmentKind = ReturnType<typeof findFileKind>['kind']

export const attachmentKind = (name: string): AttachmentKind => findFileKind(name).kind
/** Returns the size limit in bytes. */
export const attachmentLimit = (name: string): number => findFileKind(name).limit

/** A file over its size limit. Each screen has its own text for this. */
export class FileTooBig extends Error {
  override name = 'FileTooBig'
}

export function toAttachment(file: File): Attachment {
  if (file.size > attachmentLimit(file.name)) throw new FileTooBig()
  return { name: file.name, type: file.type, size: file.size, text: '', file }
}

/** Returns the files that another screen has passed to the chat. Throws if one of them is not a file. */
export function attachmentsFromSelection(passedData: unknown): Attachment[] {
  const files = asList(asRecord(passedData).files)
  if (!files.every((file) => file instanceof File)) throw new Error('Los archivos seleccionados no son válidos.')
  return files.map(toAttachment)
}
