import { useState } from 'react'
import { useHasElapsed } from '#base/useHasElapsed.ts'
import type { MailAttachment } from '#core/api/outgoingMailRecords.ts'
import { buttonVariants } from '#core/ui/Button.tsx'
import { Pill } from '#core/ui/Pill.tsx'
import { PdfPreview } from '#kit/pdf/PdfPreview.tsx'
import { DownloadIcon, EyeIcon, FileIcon, PaperClipIcon } from '#locale/brivokUiIcons.ts'
import {
  fileKindBadge,
  IMAGE_FILE_PATTERN,
  inlineAttachmentUrl,
  PDF_FILE_PATTERN,
  propsForDownloadLink,
} from './files.ts'
import { MailAttachmentPreview } from './MailAttachmentPreview.tsx'

/**
 * The delay before PDFs are rendered. While the user types a search, several mails are opened one after another, and
 * their PDFs would slow down the typing.
 */
const PREVIEW_DELAY_MS = 400

function PdfThumbnail({ attachment }: { attachment: MailAttachment }) {
  const isDelayOver = useHasElapsed(PREVIEW_DELAY_MS)
  return (
    isDelayOver && (
      <PdfPreview
        simple
        item="archivo"
        src={inlineAttachmentUrl(attachment)}
        title={attachment.name}
        className="h-60"
      />
    )
  )
}

function Thumbnail({ attachment }: { attachment: MailAttachment }) {
  const { name } = attachment
  if (PDF_FILE_PATTERN.test(name)) return <PdfThumbnail attachment={attachment} />
  if (IMAGE_FILE_PATTERN.test(name))
    return <img src={inlineAttachmentUrl(attachment)} alt="" className="size-full object-cover" />
  return (
    <div className="grid size-full content-center justify-items-center gap-2 text-muted">
      <FileIcon strokeWidth={1.4} className="size-9" />
      <Pill className="bg-surface">{fileKindBadge(name)}</Pill>
    </div>
  )
}

function AttachmentCard({ attachment, onPreview }: { attachment: MailAttachment; onPreview: () => void }) {
  const { name } = attachment
  return (
    <li className="w-53 overflow-clip rounded-control border">
      <div className="relative h-31.5 overflow-clip border-b bg-soft">
        <div inert className="size-full">
          <Thumbnail attachment={attachment} />
        </div>
        <button
          type="button"
          title={`Previsualizar ${name}`}
          aria-label={`Vista previa de ${name}`}
          onClick={onPreview}
          className="absolute inset-0 grid place-items-center rounded-t-control bg-black/25 opacity-0 -outline-offset-2 transition-opacity hover:opacity-100 focus-visible:opacity-100"
        >
          <span className="flex items-center gap-1.5 rounded-full bg-surface px-3 py-1.5 font-semibold text-caption">
            <EyeIcon />
            Vista previa
          </span>
        </button>
      </div>
      <div className="flex items-center py-0.5 pr-0.5 pl-1">
        <button
          type="button"
          title={name}
          onClick={onPreview}
          className="flex h-8 min-w-0 flex-1 items-center gap-1.5 rounded-compact px-1.5 text-note -outline-offset-2 hover:underline"
        >
          <PaperClipIcon className="size-3.5 text-muted" />
          <span className="truncate">{name}</span>
        </button>
        <a
          {...propsForDownloadLink(attachment)}
          title={`Descargar ${name}`}
          className={buttonVariants({
            variant: 'ghost',
            size: 'icon',
            className: 'text-muted -outline-offset-2 hover:bg-soft',
          })}
        >
          <DownloadIcon />
          <span className="sr-only">Descargar {name}</span>
        </a>
      </div>
    </li>
  )
}

export function MailAttachmentsBlock({ attachments }: { attachments: MailAttachment[] }) {
  const [previewed, setPreviewed] = useState<MailAttachment>()
  if (!attachments.length) return null
  return (
    <section aria-label="Adjuntos" className="grid gap-2">
      <h3 className="font-semibold text-compact">Adjuntos ({attachments.length})</h3>
      <ul className="flex flex-wrap gap-3">
        {attachments.map((attachment) => (
          <AttachmentCard key={attachment.id} attachment={attachment} onPreview={() => setPreviewed(attachment)} />
        ))}
      </ul>
      {previewed && <MailAttachmentPreview attachment={previewed} onClose={() => setPreviewed(undefined)} />}
    </section>
  )
}
