import { classNames } from '#core/ui/classNames.ts'
import { dialogClasses } from '#core/ui/dialogClasses.ts'
import { DialogClose, DialogTitle, Modal } from '#kit/dialogs/Dialog.tsx'
import { CloseIcon } from '#locale/brivokUiIcons.ts'
import { commonTexts } from '#locale/texts/common.ts'
import { useTexts } from '#locale/translate.ts'
import { DownloadLink } from '../files/DownloadLink.tsx'
import { FileTile } from '../files/FileTile.tsx'
import { PagedFilePreview } from './FilePreview.tsx'
import type { PreviewedFile } from './previewedFile.ts'

const SIZE =
  'max-h-[calc(100dvh-16px)] w-[calc(100vw-16px)] max-sm:h-full sm:max-h-[min(920px,92dvh)] sm:w-[min(1040px,100vw-40px)]'

type Props = PreviewedFile & { open: boolean; onOpenChange: (open: boolean) => void }

export function FilePreviewDialog({ open, onOpenChange, ...file }: Props) {
  const t = useTexts(commonTexts)
  return (
    <Modal
      open={open}
      onClose={() => onOpenChange(false)}
      overlayClassName="z-confirm"
      className={classNames(dialogClasses.content, 'z-confirm bg-surface', SIZE)}
    >
      <div className={classNames(dialogClasses.header, 'px-4 py-3 sm:px-5')}>
        <FileTile nombre={file.nombre} formato={file.formato} className="border-white/15 bg-white/10 text-white" />
        <div className="min-w-0 flex-1">
          <DialogTitle className="truncate font-semibold text-card">{file.nombre}</DialogTitle>
          <p className="truncate text-note text-white/80">{file.detalle}</p>
        </div>
        <DownloadLink
          url={file.descarga}
          name={file.nombre}
          labelClassName="max-sm:hidden"
          className="border-white/20 bg-white/10 text-white not-disabled:hover:bg-white/20 focus-visible:outline-white"
        />
        <DialogClose aria-label={t('c.cerrar')} className={classNames(dialogClasses.close, 'rounded-full')}>
          <CloseIcon />
        </DialogClose>
      </div>
      <PagedFilePreview file={file} />
    </Modal>
  )
}
