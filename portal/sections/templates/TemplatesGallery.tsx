import { useQuery } from '@tanstack/react-query'
import { useEffect, useRef, useState } from 'react'
import { useCan } from '#core/access.ts'
import { errorMessage } from '#core/api/errors.ts'
import { BrandLogo } from '#core/ui/BrandLogo.tsx'
import { Button } from '#core/ui/Button.tsx'
import { ActionLine } from '#kit/actions/ActionLine.tsx'
import { FailedLine } from '#kit/actions/FailedLine.tsx'
import { Dialog } from '#kit/dialogs/Dialog.tsx'
import { authTexts } from '#locale/texts/auth.ts'
import { commonTexts } from '#locale/texts/common.ts'
import { templateTexts } from '#locale/texts/templates.ts'
import { useTexts } from '#locale/translate.ts'
import { GalleryCards } from './GalleryCards.tsx'
import { GalleryFilters } from './GalleryFilters.tsx'
import { filterGalleryEntries } from './galleryEntries.ts'
import { TemplateDetail } from './TemplateDetail.tsx'
import { templatesQuery } from './templateQueries.ts'
import { useAddToMenu } from './useAddToMenu.ts'

function GalleryBody({ close }: { close: () => void }) {
  const t = useTexts(commonTexts, templateTexts)
  const can = useCan()
  const addToMenu = useAddToMenu(close)
  const [query, setQuery] = useState({ origin: '', search: '', category: '' })
  const listed = useQuery(templatesQuery(query.origin, query.search))
  const entries = filterGalleryEntries(query, listed.data ?? [], can)
  const failed = listed.isError && !listed.isFetching

  const [detailId, setDetailId] = useState<string>()
  const detail = entries.templates.find(({ id }) => id === detailId)
  const opener = useRef<HTMLElement>(undefined)
  useEffect(() => {
    if (!detailId) opener.current?.focus()
  }, [detailId])

  function showDetail(id?: string, from = opener.current) {
    opener.current = from
    addToMenu.dismiss()
    setDetailId(id)
  }

  return (
    <>
      {detail && <TemplateDetail key={detail.id} template={detail} addToMenu={addToMenu} onBack={() => showDetail()} />}
      {/* Hide the list instead of unmounting it, so that the focus can return to the card of the closed template. */}
      <div hidden={Boolean(detail)} className="space-y-3.5">
        <GalleryFilters
          query={{ ...query, category: entries.category }}
          categories={entries.categories}
          onChange={setQuery}
        />
        {!detail && <ActionLine error={addToMenu.error} dismiss={addToMenu.dismiss} className="sticky -top-5 z-10" />}
        {failed && (
          <FailedLine
            lead={t('tpl.list_failed', { error: errorMessage(listed.error) })}
            onRetry={listed.refetch}
            retryLabel={t('c.reintentar')}
          />
        )}
        <GalleryCards
          entries={entries}
          loading={listed.isLoading}
          failed={failed}
          addToMenu={addToMenu}
          onPreview={showDetail}
        />
      </div>
    </>
  )
}

type Props = { open: boolean; onOpenChange: (open: boolean) => void; className?: string }

/** The dialog in which the user adds modules and section templates to the menu. It always opens with the whole list. */
export function TemplatesGallery({ open, onOpenChange, className }: Props) {
  const t = useTexts(authTexts, commonTexts, templateTexts)
  const close = () => onOpenChange(false)
  return (
    <Dialog
      open={open}
      onClose={close}
      icon={<BrandLogo size={26} />}
      title={t('tpl.titulo')}
      subtitle={t('tpl.sub')}
      className={className}
      bodyClassName="max-sm:px-3"
      footer={
        <>
          <p className="mr-auto text-caption text-muted">{t('auth.pie')}</p>
          <Button variant="dark" onClick={close}>
            {t('c.entendido')}
          </Button>
        </>
      }
    >
      <GalleryBody close={close} />
    </Dialog>
  )
}
