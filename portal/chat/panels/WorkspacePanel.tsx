/*
 * Lists the workspace's files and folders and previews the text of one selected file. The panel
 * owns the selected path and fetches the list; a click on a file row sets or clears that path,
 * which mounts or removes the preview. The preview runs a query of its own, keyed by path, so a
 * failure there leaves the list as it is.
 */
import { useQuery } from '@tanstack/react-query'
import { useState } from 'react'
import { setWorkspacePanelOpen } from '#conversations/chatPanels.ts'
import { apiClient } from '#core/api/apiClient.ts'
import { isOutage } from '#core/api/errors.ts'
import type { WorkspaceItem } from '#core/api/fileRecords.ts'
import { apiUrl, path } from '#core/api/path.ts'
import { FailedState, ScreenState } from '#kit/loading/ScreenState.tsx'
import { FileIcon, FolderIcon } from '#locale/brivokUiIcons.ts'
import { formatFileSize } from '#locale/formatNumbers.ts'
import { numberLocale, useLanguage } from '#locale/language.ts'
import { workspaceTexts } from '#locale/texts/workspace.ts'
import { useTexts } from '#locale/translate.ts'
import { DownloadLink } from '#messages/files/DownloadLink.tsx'
import { PreviewLoadingLine } from '#messages/previews/notices.tsx'
import { TextBlock } from '#messages/previews/TextPreview.tsx'
import { FileRowButton } from './FileRowButton.tsx'
import { PanelFrame, PanelHeader } from './PanelFrame.tsx'

const closeWorkspacePanel = () => setWorkspacePanelOpen(false)
/**
 * Without a slash `lastIndexOf` gives -1, so the slice starts at 0 and returns the whole path. For
 * `a/b.txt` it starts at 2 and returns `b.txt`.
 */
const fileNameOf = (ruta: string) => ruta.slice(ruta.lastIndexOf('/') + 1)

type RowProps = { item: WorkspaceItem; selected: boolean; onSelect: () => void }

/**
 * A folder becomes a plain row that cannot be selected; anything else becomes a button. The size
 * is left out only when `bytes` is null or undefined, so an empty file still shows its size of
 * zero.
 */
function WorkspaceItemRow({ item: { ruta, tipo, bytes }, selected, onSelect }: RowProps) {
  const locale = numberLocale(useLanguage())
  // Depth comes from the number of slashes: `docs/2024/a.txt` splits into three parts, so its
  // padding is 8 + 14 × 2 = 36, while a top-level item gets 8.
  const indent = { paddingLeft: 8 + 14 * (ruta.split('/').length - 1) }
  if (tipo === 'carpeta') {
    return (
      <li style={indent} className="flex items-center gap-2.5 p-2 font-semibold text-compact text-muted">
        <FolderIcon className="shrink-0" />
        <span className="truncate">{fileNameOf(ruta)}</span>
      </li>
    )
  }
  return (
    <li>
      <FileRowButton
        style={indent}
        icon={<FileIcon className="shrink-0 text-muted" />}
        name={fileNameOf(ruta)}
        facts={bytes == null ? ruta : `${ruta} · ${formatFileSize(bytes, locale)}`}
        open={selected}
        onClick={onSelect}
      />
    </li>
  )
}

function WorkspaceFile({ ruta }: { ruta: string }) {
  const t = useTexts(workspaceTexts)
  const { data, isPending, error, refetch } = useQuery({
    queryKey: ['workspace-file', ruta],
    // With retries off, a file that cannot be previewed shows its message after one request
    // instead of staying in the loading state through repeated attempts.
    queryFn: () => apiClient.workspaceFile(ruta),
    retry: false,
  })

  function renderPreview() {
    // The order matters. An outage offers a retry, so it must be tested before the general error,
    // which only says that there is no preview. The text is compared with undefined, so an empty
    // file still reaches `TextBlock`.
    if (isPending) return <PreviewLoadingLine className="" />
    if (isOutage(error)) return <FailedState error={error} onRetry={refetch} />
    if (error || data?.texto === undefined)
      return <p className="text-compact text-muted">{t('workspace.no_preview')}</p>
    return <TextBlock text={data.texto} wrap className="max-h-[55vh] min-h-0" />
  }
  return (
    <section aria-label={fileNameOf(ruta)} className="flex max-h-3/5 shrink-0 flex-col gap-3 border-t p-4">
      <div className="flex items-center justify-between gap-3">
        <h3 className="truncate font-semibold text-compact">{fileNameOf(ruta)}</h3>
        <DownloadLink url={apiUrl(path`/workspace/file?ruta=${ruta}&download=1`)} name={fileNameOf(ruta)} size="sm" />
      </div>
      {renderPreview()}
    </section>
  )
}

export function WorkspacePanel() {
  const t = useTexts(workspaceTexts)
  // Holds a path, not an item, so a refetched list with new item objects keeps the selection.
  // Clicking the selected row again sets it to undefined and closes the preview.
  const [selected, setSelected] = useState<string>()
  const list = useQuery({
    queryKey: ['workspace'],
    queryFn: () => apiClient.workspaceList(),
    select: ({ items }) => items,
    staleTime: 5000,
  })
  // Counts files only, not folders. It stays undefined until the list has arrived, which differs
  // from a count of 0.
  const files = list.data?.filter(({ tipo }) => tipo === 'archivo').length

  return (
    <PanelFrame label={t('workspace.title')} onClose={closeWorkspacePanel} className="w-[min(92vw,420px)] lg:w-100">
      <PanelHeader
        title={t('workspace.title')}
        count={files}
        closeLabel={t('workspace.close')}
        onClose={closeWorkspacePanel}
      />
      <div className="min-h-0 flex-1 overflow-y-auto px-2 pb-3">
        <p className="px-2 py-3 text-muted text-note">{t('workspace.hint')}</p>
        <ScreenState
          query={list}
          loading={<PreviewLoadingLine />}
          empty={t('workspace.empty')}
          className={list.error ? 'text-warn' : ''}
        >
          {(items) => (
            <ul>
              {items.map((item) => (
                <WorkspaceItemRow
                  key={item.ruta}
                  item={item}
                  selected={item.ruta === selected}
                  onSelect={() => setSelected(item.ruta === selected ? undefined : item.ruta)}
                />
              ))}
            </ul>
          )}
        </ScreenState>
      </div>
      {/* The preview is below the scrolling list, so that it is visible however many files there are. */}
      {selected && <WorkspaceFile key={selected} ruta={selected} />}
    </PanelFrame>
  )
}
