import { useState } from 'react'
import {
  ARTIFACT_WIDTHS,
  type ArtifactRef,
  closeArtifactPanel,
  setArtifactPanelWidth,
  useArtifactPanelWidth,
} from '#conversations/chatPanels.ts'
import { IconButton } from '#core/ui/Button.tsx'
import { AskAssistantIcon, CloseIcon, ExpandIcon } from '#locale/brivokUiIcons.ts'
import { commonTexts } from '#locale/texts/common.ts'
import { filesTexts } from '#locale/texts/files.ts'
import { useTexts } from '#locale/translate.ts'
import { DownloadLink } from '#messages/files/DownloadLink.tsx'
import { FileTile } from '#messages/files/FileTile.tsx'
import { PagedFilePreview } from '#messages/previews/FilePreview.tsx'
import { FilePreviewDialog } from '#messages/previews/FilePreviewDialog.tsx'
import { PanelFrame } from './PanelFrame.tsx'
import { PanelResizer } from './PanelResizer.tsx'
import { useAskAboutFile } from './useAskAboutFile.ts'

export function ArtifactPanel({ selection }: { selection: ArtifactRef }) {
  const t = useTexts(commonTexts, filesTexts)
  const { conversationId, nombre, formato, detalle, descarga } = selection
  const width = useArtifactPanelWidth()
  const [fullScreen, setFullScreen] = useState(false)
  const ask = useAskAboutFile(conversationId, nombre)
  const labelProps = (label: string) => ({ label, title: label })

  return (
    <PanelFrame
      label={nombre}
      onClose={closeArtifactPanel}
      style={{ width }}
      className="max-w-[94vw] lg:max-w-[calc(100%-340px)]"
    >
      <PanelResizer
        label={t('files.resize')}
        hint={t('files.resize_hint')}
        width={width}
        limits={ARTIFACT_WIDTHS}
        windowShare={0.62}
        onResize={setArtifactPanelWidth}
      />
      <div className="flex h-15 shrink-0 items-center border-b pr-2.5 pl-4">
        <FileTile nombre={nombre} formato={formato} />
        <div className="mr-2 ml-3 min-w-0 flex-1 *:truncate">
          <h2 title={nombre} className="font-semibold text-card">
            {nombre}
          </h2>
          <p title={detalle} className="text-caption text-muted">
            {detalle}
          </p>
        </div>
        <IconButton {...labelProps(t('files.ask'))} onClick={ask}>
          <AskAssistantIcon />
        </IconButton>
        <IconButton {...labelProps(t('files.fullscreen'))} onClick={() => setFullScreen(true)}>
          <ExpandIcon />
        </IconButton>
        <DownloadLink
          url={descarga}
          name={nombre}
          variant="ghost"
          size="icon"
          labelClassName="hidden"
          className="text-muted hover:text-ink [&_svg]:size-4.5"
        />
        <IconButton {...labelProps(t('c.cerrar'))} onClick={closeArtifactPanel}>
          <CloseIcon />
        </IconButton>
      </div>
      <PagedFilePreview file={selection} />
      <FilePreviewDialog open={fullScreen} onOpenChange={setFullScreen} {...selection} />
    </PanelFrame>
  )
}
