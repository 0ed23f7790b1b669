import { type ReactNode, useState } from 'react'
import type { AttachedFile, GeneratedFile } from '#core/api/fileRecords.ts'
import { usePlatformName } from '#core/platforms/usePlatformName.ts'
import { ActionButton } from '#core/ui/Button.tsx'
import { ErrorBoundary } from '#kit/loading/ErrorBoundary.tsx'
import { AskAssistantIcon, CheckIcon, ClockIcon } from '#locale/brivokUiIcons.ts'
import { filesTexts } from '#locale/texts/files.ts'
import { useTexts } from '#locale/translate.ts'
import { DownloadLink } from '#messages/files/DownloadLink.tsx'
import { FileTile } from '#messages/files/FileTile.tsx'
import { fileUrl } from '#messages/files/fileView.ts'
import { describeFileReading, describeFileUses, summarizeAttachedFile, summarizeGeneratedFile } from './describeFile.ts'
import { FileRowButton } from './FileRowButton.tsx'
import { FileViewSnippet } from './FileViewSnippet.tsx'
import { useAskAboutFile } from './useAskAboutFile.ts'

function FileDetail({ title, children }: { title: string; children: ReactNode }) {
  return (
    <div>
      <h4 className="mb-1.5 font-semibold text-caption text-muted">{title}</h4>
      <ErrorBoundary>{children}</ErrorBoundary>
    </div>
  )
}

function AskAboutFileButton({ conversationId, nombre }: { conversationId: string; nombre: string }) {
  const t = useTexts(filesTexts)
  return (
    <ActionButton type="button" size="sm" onClick={useAskAboutFile(conversationId, nombre)}>
      <AskAssistantIcon />
      {t('files.ask')}
    </ActionButton>
  )
}

type RowProps = {
  conversationId: string
  file: { id: string; nombre: string }
  /** The file's format or class, which determines the icon. */
  kind: string
  facts: string
  viewTitle: string
  download: string
  children?: ReactNode
}

function FileRow({ conversationId, file: { id, nombre }, kind, facts, viewTitle, download, children }: RowProps) {
  const [open, setOpen] = useState(false)
  const icon = <FileTile nombre={nombre} formato={kind} className="size-8 rounded-compact" />
  return (
    <li>
      <FileRowButton icon={icon} name={nombre} facts={facts} open={open} onClick={() => setOpen(!open)} />
      {open && (
        <div className="wrap-anywhere space-y-4 px-2 pt-3 pb-5 text-compact">
          {children}
          <FileDetail title={viewTitle}>
            <FileViewSnippet conversationId={conversationId} fileId={id} nombre={nombre} />
          </FileDetail>
          <div className="flex flex-wrap gap-2">
            <AskAboutFileButton conversationId={conversationId} nombre={nombre} />
            <DownloadLink url={download} name={nombre} size="sm" />
          </div>
        </div>
      )}
    </li>
  )
}

function FileUses({ file }: { file: AttachedFile }) {
  const t = useTexts(filesTexts)
  const uses = describeFileUses(file, usePlatformName(), t.language)
  if (uses.length === 0) return <p className="text-muted">{t('files.unused')}</p>
  return (
    <ul className="space-y-1">
      {uses.map(({ text, ok }, index) => (
        <li key={index} className="flex gap-2 [&_svg]:mt-px [&_svg]:shrink-0">
          {ok ? <CheckIcon className="text-ok" /> : <ClockIcon className="text-muted" />}
          <span>{text}</span>
        </li>
      ))}
    </ul>
  )
}

export function AttachedFileRow({ file, conversationId }: { file: AttachedFile; conversationId: string }) {
  const t = useTexts(filesTexts)
  return (
    <FileRow
      conversationId={conversationId}
      file={file}
      kind={file.columnas.length > 0 ? 'csv' : file.clase}
      facts={summarizeAttachedFile(file, t.language)}
      viewTitle={t('files.processed')}
      download={fileUrl(conversationId, file.id)}
    >
      <FileDetail title={t('files.how')}>
        {describeFileReading(file, t.language).map((sentence) => (
          <p key={sentence}>{sentence}</p>
        ))}
      </FileDetail>
      <FileDetail title={t('files.did')}>
        <FileUses file={file} />
      </FileDetail>
    </FileRow>
  )
}

export function GeneratedFileRow({ file, conversationId }: { file: GeneratedFile; conversationId: string }) {
  const t = useTexts(filesTexts)
  return (
    <FileRow
      conversationId={conversationId}
      file={file}
      kind={file.formato}
      facts={summarizeGeneratedFile(file, t.language)}
      viewTitle={t('files.preview')}
      download={file.descarga}
    />
  )
}
