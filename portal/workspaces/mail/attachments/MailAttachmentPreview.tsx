import { useQuery } from '@tanstack/react-query'
import { NetworkError } from '#core/api/errors.ts'
import type { MailAttachment } from '#core/api/outgoingMailRecords.ts'
import { buttonVariants } from '#core/ui/Button.tsx'
import { dialogClasses } from '#core/ui/dialogClasses.ts'
import { DialogClose, DialogTitle, Modal } from '#kit/dialogs/Dialog.tsx'
import { EmptyState, ScreenState } from '#kit/loading/ScreenState.tsx'
import { PdfPreview } from '#kit/pdf/PdfPreview.tsx'
import { CloseIcon, DownloadIcon, FileIcon } from '#locale/brivokUiIcons.ts'
import { decodeTextFile } from '#locale/parseCsv.ts'
import { Picture } from '#messages/previews/ImagePreview.tsx'
import {
  IMAGE_FILE_PATTERN,
  inlineAttachmentUrl,
  PDF_FILE_PATTERN,
  propsForDownloadLink,
  TEXT_FILE_PATTERN,
} from './files.ts'

declare module '#core/cacheKeys.ts' {
  interface CacheNames extends Names<'mail-attachment-text'> {}
}

const MAX_TEXT_LENGTH = 50_000
const SHEET = 'w-full max-w-4xl rounded-card bg-surface'

async function fetchTextFile(url: string, signal: AbortSignal) {
  const response = await fetch(url, { signal }).catch((cause) => {
    throw new NetworkError(cause)
  })
  if (!response.ok) throw new Error('No pudimos cargar la vista previa de este archivo.')
  return (await decodeTextFile(response)).slice(0, MAX_TEXT_LENGTH)
}

function TextContent({ url }: { url: string }) {
  const query = useQuery({
    queryKey: ['mail-attachment-text', url],
    queryFn: ({ signal }) => fetchTextFile(url, signal),
    gcTime: 0,
    retry: false,
  })
  return (
    <div className={SHEET}>
      <ScreenState
        query={query}
        loading={<EmptyState>Cargando vista previa…</EmptyState>}
        retryLabel="Volver a intentar"
        className="text-warn"
      >
        {(text) => (
          // biome-ignore lint/a11y/noNoninteractiveTabindex: needs the focus to be scrolled by keyboard
          <pre tabIndex={0} className="max-h-[78dvh] overflow-auto rounded-card p-5 text-note">
            {text}
          </pre>
        )}
      </ScreenState>
    </div>
  )
}

function PreviewContent({ attachment }: { attachment: MailAttachment }) {
  const { name } = attachment
  const url = inlineAttachmentUrl(attachment)
  if (PDF_FILE_PATTERN.test(name))
    return <PdfPreview flush item="archivo" src={url} title={name} className={`${SHEET} overflow-clip`} />
  if (IMAGE_FILE_PATTERN.test(name))
    return (
      <div className="rounded-compact bg-surface">
        <Picture url={url} alt={name} className="max-h-[80dvh] rounded-compact bg-white" />
      </div>
    )
  if (TEXT_FILE_PATTERN.test(name)) return <TextContent url={url} />
  return (
    <div className="grid max-w-md justify-items-center gap-4 rounded-card bg-surface p-8 text-center">
      <FileIcon strokeWidth={1.2} className="size-14 text-muted" />
      <p>Este formato no tiene vista previa integrada. Podés descargarlo para abrirlo.</p>
      <a
        {...propsForDownloadLink(attachment)}
        className={buttonVariants({ variant: 'dark', className: 'wrap-anywhere h-auto whitespace-normal py-2' })}
      >
        Descargar {name}
      </a>
    </div>
  )
}

export function MailAttachmentPreview({ attachment, onClose }: { attachment: MailAttachment; onClose: () => void }) {
  return (
    <Modal
      onClose={onClose}
      overlayClassName="bg-brand-night/95"
      className="fixed inset-0 z-dialog flex flex-col outline-none"
    >
      <div className={`${dialogClasses.header} py-2.5 max-sm:px-3`}>
        <FileIcon className="size-4.5" />
        <DialogTitle className="min-w-0 flex-1 truncate font-semibold text-card">
          <span className="sr-only">Vista previa de </span>
          {attachment.name}
        </DialogTitle>
        <a
          {...propsForDownloadLink(attachment)}
          className={buttonVariants({ variant: 'ghost', className: 'hover:bg-white/10 focus-visible:outline-white' })}
        >
          <DownloadIcon />
          Descargar
        </a>
        <DialogClose aria-label="Cerrar vista previa" className={dialogClasses.close}>
          <CloseIcon />
        </DialogClose>
      </div>
      <div
        // biome-ignore lint/a11y/noNoninteractiveTabindex: needs the focus to be scrolled by keyboard
        tabIndex={0}
        className="flex min-h-0 flex-1 overflow-y-auto p-3 text-ink outline-white -outline-offset-2 *:m-auto sm:p-6"
      >
        <PreviewContent attachment={attachment} />
      </div>
    </Modal>
  )
}
