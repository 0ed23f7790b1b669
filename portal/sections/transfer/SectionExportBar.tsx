import { useState } from 'react'
import { announceToScreenReaders } from '#base/announceToScreenReaders.ts'
import { useCan } from '#core/access.ts'
import { Menu, MenuContent, MenuItem, MenuSeparator, MenuTrigger } from '#kit/dialogs/Menu.tsx'
import { validateVisibleDates } from '#kit/fields/validateVisibleDates.ts'
import { TopBarAlert } from '#kit/topbar/TopBarAlert.tsx'
import { DownloadIcon, EnvelopeIcon, LinkIcon } from '#locale/brivokUiIcons.ts'
import { boardTexts } from '#locale/texts/board.ts'
import { shareTexts } from '#locale/texts/share.ts'
import { useTexts } from '#locale/translate.ts'
import { fileIconFor } from '#messages/files/fileIcons.ts'
import { ReportScheduleDialog } from '#widgets/actions/ReportScheduleDialog.tsx'
import { ImportButton } from './ImportButton.tsx'
import { ShareSectionDialog } from './ShareSectionDialog.tsx'
import { TopBarButton } from './TopBarButton.tsx'
import { EXPORT_FORMATS, type TransferProps, useSectionTransfer } from './useSectionTransfer.ts'

export function SectionExportBar(props: TransferProps) {
  const { sectionId, titulo, filtros } = props
  const t = useTexts(boardTexts, shareTexts)
  const can = useCan()
  const { exporting, notice, error, ...transfer } = useSectionTransfer(props)
  const [menuOpen, setMenuOpen] = useState(false)
  const [sharing, setSharing] = useState(false)
  const [scheduling, setScheduling] = useState(false)
  const status = error || notice
  const inactive = exporting !== undefined || !filtros

  return (
    <>
      <TopBarButton
        icon={fileIconFor('', 'xlsx')}
        caption="Excel"
        aria-label={t('board.export_xlsx')}
        title={t('board.export_xlsx')}
        working={exporting === 'xlsx'}
        inactive={inactive}
        onClick={() => transfer.exportAs('xlsx')}
      />
      <Menu open={menuOpen} onOpenChange={(open) => setMenuOpen(open && !inactive)}>
        <MenuTrigger asChild>
          <TopBarButton
            icon={DownloadIcon}
            caption={t('board.more_formats')}
            aria-label={`${t('board.export')}: ${t('board.more_formats')}`}
            title={t('board.export_hint')}
            working={exporting !== undefined && exporting !== 'xlsx'}
            inactive={inactive}
          />
        </MenuTrigger>
        <MenuContent sideOffset={8}>
          {EXPORT_FORMATS.map((format) => {
            const Icon = fileIconFor('', format)
            return (
              <MenuItem key={format} onSelect={() => transfer.exportAs(format)}>
                <Icon />
                {t(`board.export_${format}`)}
              </MenuItem>
            )
          })}
          <MenuSeparator />
          <MenuItem onSelect={() => setScheduling(true)}>
            <EnvelopeIcon />
            {t('board.send_me')}
          </MenuItem>
        </MenuContent>
      </Menu>
      {can('exportar') && (
        <TopBarButton
          icon={LinkIcon}
          caption={t('share.button')}
          title={t('share.hint')}
          inactive={!filtros}
          onClick={() => setSharing(validateVisibleDates())}
        />
      )}
      <ImportButton sectionId={sectionId} importing={transfer.importing} onFile={transfer.importFile} />
      {status && (
        <p
          role={error ? 'alert' : 'status'}
          title={status}
          className="max-w-56 truncate text-caption text-muted max-xl:hidden"
        >
          <span ref={announceToScreenReaders}>{status}</span>
        </p>
      )}
      {error && (
        // On a phone, these buttons are in a panel that is hidden after a click. Show the error anyway, below the top
        // bar (`visible`). If the user opens the panel again, it covers the error (`-z-1`).
        <div className="visible max-md:fixed max-md:inset-x-0 max-md:top-13 max-md:-z-1 md:contents xl:hidden">
          <TopBarAlert onDismiss={transfer.dismiss}>{error}</TopBarAlert>
        </div>
      )}
      {scheduling && (
        <ReportScheduleDialog
          sectionId={sectionId}
          titulo={titulo}
          isFiltered={Object.values(filtros ?? {}).some(Boolean)}
          onClose={() => setScheduling(false)}
        />
      )}
      {sharing && filtros && (
        <ShareSectionDialog sectionId={sectionId} filtros={filtros} onClose={() => setSharing(false)} />
      )}
    </>
  )
}
