import { ActionButton, IconButton } from '#core/ui/Button.tsx'
import { Menu, MenuCheckboxItem, MenuContent, MenuItem, MenuSeparator, MenuTrigger } from '#kit/dialogs/Menu.tsx'
import { SearchBox } from '#kit/fields/SearchBox.tsx'
import {
  BoltIcon,
  ConnectionIcon,
  PlusIcon,
  SettingsIcon,
  ShieldCheckIcon,
  TrashIcon,
  UploadIcon,
} from '#locale/brivokUiIcons.ts'
import { objectTexts } from '#locale/texts/objects.ts'
import { widgetTexts } from '#locale/texts/widgets.ts'
import { useTexts } from '#locale/translate.ts'

export type TableDialog = 'new' | 'import' | 'approvals' | 'sources' | 'flows'

type Props = {
  search: string
  onSearch: (text: string) => void
  showsRemoved: boolean
  onShowRemoved: (removed: boolean) => void
  hasApprovals: boolean
  canEdit: boolean
  isPreview: boolean
  onOpen: (dialog: TableDialog) => void
}

export function TableToolbar({
  search,
  onSearch,
  showsRemoved,
  onShowRemoved,
  hasApprovals,
  canEdit,
  isPreview,
  onOpen,
}: Props) {
  const t = useTexts(objectTexts, widgetTexts)
  return (
    <div className="mb-2 flex flex-wrap items-center gap-2 px-4.5 print:hidden">
      <SearchBox label={t('w.search')} value={search} onChange={onSearch} className="min-w-40 flex-1 sm:max-w-80" />
      <div className="ml-auto flex flex-wrap items-center justify-end gap-2">
        {hasApprovals && (
          <ActionButton onClick={() => onOpen('approvals')}>
            <ShieldCheckIcon />
            {t('o.to_approve')}
          </ActionButton>
        )}
        {canEdit && (
          <>
            <ActionButton disabled={isPreview} onClick={() => onOpen('import')}>
              <UploadIcon />
              {t('o.import')}
            </ActionButton>
            <ActionButton variant="dark" disabled={isPreview} onClick={() => onOpen('new')}>
              <PlusIcon />
              {t('o.add')}
            </ActionButton>
          </>
        )}
        <Menu>
          <MenuTrigger asChild>
            <IconButton
              label={t('o.options')}
              title={t('o.options')}
              className={showsRemoved ? 'bg-accent-soft text-accent' : undefined}
            >
              <SettingsIcon />
            </IconButton>
          </MenuTrigger>
          <MenuContent>
            <MenuItem onSelect={() => onOpen('sources')}>
              <ConnectionIcon />
              {t('o.sources')}
            </MenuItem>
            <MenuItem onSelect={() => onOpen('flows')}>
              <BoltIcon />
              {t('o.flows')}
            </MenuItem>
            <MenuSeparator />
            <MenuCheckboxItem checked={showsRemoved} onCheckedChange={onShowRemoved}>
              <TrashIcon className="text-muted" />
              {t(showsRemoved ? 'o.hide_deleted' : 'o.show_deleted')}
            </MenuCheckboxItem>
          </MenuContent>
        </Menu>
      </div>
    </div>
  )
}
