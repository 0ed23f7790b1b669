import { useState } from 'react'
import type { LearnedFormat } from '#core/api/knowledgeRecords.ts'
import { BrandLogo } from '#core/ui/BrandLogo.tsx'
import { Button } from '#core/ui/Button.tsx'
import { Dialog } from '#kit/dialogs/Dialog.tsx'
import { EmptyState } from '#kit/loading/ScreenState.tsx'
import { ChevronRightIcon } from '#locale/brivokUiIcons.ts'
import { authTexts } from '#locale/texts/auth.ts'
import { commonTexts } from '#locale/texts/common.ts'
import { memoryTexts } from '#locale/texts/memory.ts'
import { useTexts } from '#locale/translate.ts'
import { FormatDetail } from './FormatDetail.tsx'
import { FormatHeading } from './FormatHeading.tsx'
import { LearnedFormatPreview } from './LearnedFormatPreview.tsx'

const keyOfFormat = ({ alcance, nombre }: LearnedFormat) => `${alcance}/${nombre}`

function FormatCard({ format, focused, onOpen }: { format: LearnedFormat; focused: boolean; onOpen: () => void }) {
  const title = (
    // biome-ignore lint/a11y/noAutofocus: focus returns to the card that was opened
    <button type="button" autoFocus={focused} onClick={onOpen} className="text-left after:absolute after:inset-0">
      {format.descripcion}
    </button>
  )
  return (
    <li className="relative flex min-w-0 flex-col gap-3 rounded-card border border-line p-3.5 transition-colors hover:border-accent/50">
      <div className="flex flex-1 gap-2">
        <FormatHeading format={format} title={title} />
        <ChevronRightIcon className="mt-3 size-4 shrink-0 text-muted" />
      </div>
      <LearnedFormatPreview format={format} />
    </li>
  )
}

/** Shows the learned formats in a dialog: all of them, or the details of one. */
export function FormatsGallery({
  formats,
  isAdmin,
  onClose,
}: {
  formats: LearnedFormat[]
  isAdmin: boolean
  onClose: () => void
}) {
  const t = useTexts(authTexts, commonTexts, memoryTexts)
  const [lastOpened, setLastOpened] = useState<{ key: string; open: boolean }>()
  const shown = lastOpened?.open ? formats.find((format) => keyOfFormat(format) === lastOpened.key) : undefined
  // The open format is no longer in the list. It was deleted, or sharing has changed its key. Go back to the list.
  if (lastOpened?.open && !shown) setLastOpened(undefined)

  return (
    <Dialog
      title={t('gal.titulo')}
      subtitle={t('gal.sub')}
      icon={<BrandLogo size={28} />}
      onClose={onClose}
      className="w-[min(720px,94vw)]"
      footer={
        <>
          <p className="mr-auto text-muted text-note">{t('auth.pie')}</p>
          <Button variant={shown ? 'outline' : 'dark'} onClick={onClose}>
            {t('c.entendido')}
          </Button>
        </>
      }
    >
      {shown && (
        <FormatDetail
          format={shown}
          isAdmin={isAdmin}
          onBack={() => setLastOpened({ key: keyOfFormat(shown), open: false })}
        />
      )}
      {!shown && (
        <ul className="grid grid-cols-1 gap-3 sm:grid-cols-2">
          {formats.map((format) => (
            <FormatCard
              key={keyOfFormat(format)}
              format={format}
              focused={keyOfFormat(format) === lastOpened?.key}
              onOpen={() => setLastOpened({ key: keyOfFormat(format), open: true })}
            />
          ))}
        </ul>
      )}
      {formats.length === 0 && <EmptyState>{t('gal.empty')}</EmptyState>}
    </Dialog>
  )
}
