import type { ReactNode } from 'react'
import { setFilesPanelOpen } from '#conversations/chatPanels.ts'
import type { ConversationFiles } from '#core/api/fileRecords.ts'
import { filesTexts } from '#locale/texts/files.ts'
import { useTexts } from '#locale/translate.ts'
import { AttachedFileRow, GeneratedFileRow } from './FileRows.tsx'
import { PanelFrame, PanelHeader } from './PanelFrame.tsx'
import { countFiles } from './useConversationFiles.ts'

const closeFilesPanel = () => setFilesPanelOpen(false)

function FileGroup({ title, children }: { title: string; children: ReactNode[] }) {
  if (children.length === 0) return null
  return (
    <section>
      <h3 className="px-2 pt-3 pb-1.5 font-semibold text-caption text-muted">{title}</h3>
      <ul className="space-y-0.5">{children}</ul>
    </section>
  )
}

type Props = { conversationId: string; data: ConversationFiles }

export function ConversationFilesPanel({ conversationId, data }: Props) {
  const t = useTexts(filesTexts)
  return (
    <PanelFrame label={t('files.title')} onClose={closeFilesPanel} className="w-[min(92vw,380px)] lg:w-90">
      <PanelHeader
        title={t('files.title')}
        count={countFiles(data)}
        closeLabel={t('files.close')}
        onClose={closeFilesPanel}
      />
      <div className="min-h-0 flex-1 overflow-y-auto px-2 pt-1 pb-3 [scrollbar-gutter:stable]">
        <FileGroup title={t('files.attached')}>
          {data.adjuntos.map((file) => (
            <AttachedFileRow key={file.id} file={file} conversationId={conversationId} />
          ))}
        </FileGroup>
        <FileGroup title={t('files.generated')}>
          {data.generados.map((file) => (
            <GeneratedFileRow key={file.id} file={file} conversationId={conversationId} />
          ))}
        </FileGroup>
      </div>
    </PanelFrame>
  )
}
