import { useQueryClient } from '@tanstack/react-query'
import { useRef } from 'react'
import { refreshKeys } from '#core/cacheKeys.ts'
import { ActionButton } from '#core/ui/Button.tsx'
import { Menu, MenuContent, MenuItem, MenuSeparator, MenuTrigger } from '#kit/dialogs/Menu.tsx'
import {
  ArrowPathIcon,
  ArrowsRightLeftIcon,
  ChevronDownIcon,
  ClockIcon,
  DownloadIcon,
  ExpandIcon,
  UploadIcon,
} from '#locale/brivokUiIcons.ts'
import { useReconciliationTexts } from '../texts.ts'
import { useChatHandOff } from './useChatHandOff.ts'
import type { InWorkspace } from './useWorkspace.ts'

type Props = InWorkspace & { expanded: boolean; onExpanded: (expanded: boolean) => void }

export function WorkspaceMenu({ workspace, expanded, onExpanded }: Props) {
  const t = useReconciliationTexts()
  const cache = useQueryClient()
  const chooser = useRef<HTMLInputElement>(null)
  const { sendFilesToChat } = useChatHandOff(workspace)
  const { pages, exports, open } = workspace
  return (
    <>
      <input
        ref={chooser}
        hidden
        multiple
        type="file"
        aria-label={t.pair('Archivos para conciliar', 'Files to reconcile')}
        onChange={({ target }) => {
          const files = [...(target.files ?? [])]
          target.value = ''
          sendFilesToChat(files)
        }}
      />
      <Menu>
        <MenuTrigger asChild>
          <ActionButton type="button">
            {t.pair('Más', 'More')}
            <ChevronDownIcon />
          </ActionButton>
        </MenuTrigger>
        <MenuContent>
          <MenuItem onSelect={() => open({ mode: 'conciliaciones' }, { buscar: '', pagina: 1 })}>
            <ArrowsRightLeftIcon />
            {t.pair('Ver cruces', 'View matches')}
          </MenuItem>
          <MenuItem onSelect={() => open({ mode: 'historial' })}>
            <ClockIcon />
            {t.pair('Historial de cambios', 'Change history')}
          </MenuItem>
          <MenuItem onSelect={() => chooser.current?.click()}>
            <UploadIcon />
            {t.pair('Importar archivos', 'Import files')}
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
            onSelect={() => refreshKeys(cache, ['bank-workspace', 'bank-accounting'])}
          >
            <ArrowPathIcon />
            {t.pair('Actualizar datos', 'Refresh data')}
          </MenuItem>
        </MenuContent>
      </Menu>
    </>
  )
}
