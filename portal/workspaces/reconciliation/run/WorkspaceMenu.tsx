/*
 * Draws the menu with the less frequent actions of a run, along with a hidden file input for
 * imports. The items hold no state of their own: they open dialogs, import or export through
 * `workspace`, report the full-screen choice to the parent, or refresh cached queries. Files
 * chosen in the input go to `useChatAboutRun`, which opens a conversation with them. The input
 * stands outside the menu, so it stays mounted when the menu content closes.
 */
import { useQueryClient } from '@tanstack/react-query'
import { refetchAfterWrite } from '#core/cacheKeys.ts'
import { ActionButton } from '#core/ui/Button.tsx'
import { Menu, MenuContent, MenuItem, MenuSeparator, MenuTrigger } from '#kit/dialogs/Menu.tsx'
import {
  ArrowPathIcon,
  ArrowsRightLeftIcon,
  ChevronDownIcon,
  ClockIcon,
  DownloadIcon,
  EllipsisIcon,
  ExpandIcon,
  PlayIcon,
  RulesIcon,
  UploadIcon,
} from '#locale/brivokUiIcons.ts'
import { useReconciliationTexts } from '../useReconciliationTexts.ts'
import { useChatAboutRun } from './useChatAboutRun.ts'
import type { RunWorkspaceProps } from './useWorkspace.ts'

/**
 * The parent owns `expanded`. The menu passes the opposite value to `onExpanded` and changes its
 * label once the new prop arrives.
 */
type Props = RunWorkspaceProps & { expanded: boolean; onExpanded: (expanded: boolean) => void }

export function WorkspaceMenu({ workspace, expanded, onExpanded }: Props) {
  const t = useReconciliationTexts()
  const cache = useQueryClient()
  const { sendFilesToChat } = useChatAboutRun(workspace)
  // `chooser` is a ref that belongs to the workspace and is attached to the input below, so code
  // outside this component can reach the input.
  const { pages, exports, dialog, chooser } = workspace
  // Exporting is disabled during a running export and while movements are being fetched. Its
  // handler calls `exportWorkspaceMovements` without arguments, because an argument would be taken
  // as the rows to export instead of the whole view. Refreshing passes three cache names, so it
  // reaches further than refetching the current page of movements.
  return (
    <>
      <input
        ref={chooser}
        hidden
        multiple
        type="file"
        aria-label={t.pair('Archivos para conciliar', 'Files to reconcile')}
        onChange={({ target }) => {
          // Copy the files into an array before the next line, since clearing the input also
          // empties its `FileList`.
          const files = [...(target.files ?? [])]
          // Without this reset, choosing the same file again would not fire a change event, for
          // example when retrying after an error.
          target.value = ''
          // An empty array is harmless here, because `sendFilesToChat` returns at once for it.
          sendFilesToChat(files)
        }}
      />
      <Menu>
        <MenuTrigger asChild>
          <ActionButton type="button" className="@max-lg:w-8 @max-lg:px-0">
            <span className="@max-lg:sr-only">{t.pair('Más', 'More')}</span>
            <ChevronDownIcon className="@max-lg:hidden" />
            <EllipsisIcon className="@lg:hidden" />
          </ActionButton>
        </MenuTrigger>
        <MenuContent>
          <MenuItem onSelect={dialog.openAllGroups}>
            <ArrowsRightLeftIcon />
            {t.pair('Ver cruces', 'View matches')}
          </MenuItem>
          <MenuItem onSelect={() => dialog.open({ mode: 'reglas' })}>
            <RulesIcon />
            {t.pair('Reglas de conciliación', 'Reconciliation rules')}
          </MenuItem>
          <MenuItem onSelect={() => dialog.open({ mode: 'historial' })}>
            <ClockIcon />
            {t.pair('Historial de cambios', 'Change history')}
          </MenuItem>
          <MenuItem onSelect={workspace.importFiles}>
            <UploadIcon />
            {t.pair('Importar archivos', 'Import files')}
          </MenuItem>
          <MenuItem onSelect={() => dialog.open({ mode: 'proceso' })}>
            <PlayIcon />
            {t.pair('Ver proceso en vivo', 'View live process')}
          </MenuItem>
          {workspace.mayExport && (
            <MenuItem disabled={exports.running || pages.fetching} onSelect={() => exports.exportWorkspaceMovements()}>
              <DownloadIcon />
              {t.pair('Exportar movimientos', 'Export transactions')}
            </MenuItem>
          )}
          <MenuSeparator />
          <MenuItem onSelect={() => onExpanded(!expanded)}>
            <ExpandIcon />
            {expanded
              ? t.pair('Salir de pantalla completa', 'Exit full screen')
              : t.pair('Pantalla completa', 'Full screen')}
          </MenuItem>
          <MenuItem
            disabled={pages.fetching}
            onSelect={() => refetchAfterWrite(cache, ['bank-workspace', 'bank-accounting', 'reconcile-control'])}
          >
            <ArrowPathIcon />
            {t.pair('Actualizar datos', 'Refresh data')}
          </MenuItem>
        </MenuContent>
      </Menu>
    </>
  )
}
