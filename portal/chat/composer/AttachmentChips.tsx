import type { Attachment } from '#core/chat/attachments.ts'
import { IconButton } from '#core/ui/Button.tsx'
import { CloseIcon } from '#locale/brivokUiIcons.ts'
import { formatFileSize } from '#locale/formatNumbers.ts'
import { composerTexts } from '#locale/texts/composer.ts'
import { useTexts } from '#locale/translate.ts'
import { fileIconFor, fileTileClass } from '#messages/files/fileIcons.ts'

export function AttachmentChips({ files, onRemove }: { files: Attachment[]; onRemove: (file: Attachment) => void }) {
  const t = useTexts(composerTexts)
  return (
    <ul aria-live="polite" className="not-empty:mb-3 flex max-h-40 flex-wrap gap-2 overflow-y-auto px-0.5">
      {files.map((file) => {
        const KindIcon = fileIconFor(file.name)
        return (
          <li
            key={`${file.name}:${file.size}`}
            className="flex max-w-64 animate-pop-in items-center gap-2.5 rounded-xl border p-1.5"
          >
            <span className={`grid size-8.5 shrink-0 place-items-center rounded-compact ${fileTileClass}`}>
              <KindIcon />
            </span>
            <span className="min-w-0">
              <span title={file.name} className="block truncate text-compact">
                {file.name}
              </span>
              <span className="figures block text-caption text-muted">{formatFileSize(file.size)}</span>
            </span>
            <IconButton
              label={`${t('composer.remove')} ${file.name}`}
              onClick={() => onRemove(file)}
              className="size-7 [&_svg]:size-3.5"
            >
              <CloseIcon />
            </IconButton>
          </li>
        )
      })}
    </ul>
  )
}
