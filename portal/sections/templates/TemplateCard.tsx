import { type MouseEvent, useId } from 'react'
import { ActionButton } from '#core/ui/Button.tsx'
import { Pill } from '#core/ui/Pill.tsx'
import { CheckIcon, EyeIcon, PlusIcon } from '#locale/brivokUiIcons.ts'
import type { Icon } from '#locale/lineIcon.tsx'
import { templateTexts } from '#locale/texts/templates.ts'
import { useTexts } from '#locale/translate.ts'
import type { ArtworkKind } from './artworkKind.ts'
import { TemplateArtwork } from './TemplateArtwork.tsx'

type Props = {
  name: string
  description?: string
  category?: string
  artwork: ArtworkKind
  Icon: Icon
  inMenu: boolean
  adding: boolean
  onAdd: () => void
  /** Opens the preview. Undefined for a module, because modules have no preview. */
  onPreview?: (click: MouseEvent<HTMLElement>) => void
}

export function TemplateCard({ name, description, category, artwork, Icon, inMenu, adding, onAdd, onPreview }: Props) {
  const t = useTexts(templateTexts)
  const nameId = useId()
  const preview = (
    <>
      <EyeIcon className="size-3.5" />
      {t('tpl.preview')}
    </>
  )
  return (
    <article aria-labelledby={nameId} className="group flex min-w-0 flex-col rounded-card border p-1.5">
      {onPreview ? (
        <button
          type="button"
          aria-label={`${t('tpl.preview')}: ${name}`}
          onClick={onPreview}
          className="relative rounded-control"
        >
          <TemplateArtwork kind={artwork} />
          <Pill className="absolute right-2 bottom-2 bg-ink text-surface opacity-0 transition-opacity group-hover:opacity-100">
            {preview}
          </Pill>
        </button>
      ) : (
        <TemplateArtwork kind={artwork} />
      )}
      <div className="flex flex-1 flex-col gap-1.5 p-2.5 pt-3">
        <div className="flex items-center gap-2">
          <Icon className="size-4.5 text-accent" />
          <h3 id={nameId} title={name} className="min-w-0 flex-1 truncate font-semibold text-card">
            {name}
          </h3>
          {inMenu ? (
            <Pill tone="ok">
              <CheckIcon className="size-3" />
              {t('tpl.en_menu')}
            </Pill>
          ) : (
            category && <Pill>{category}</Pill>
          )}
        </div>
        <p className="wrap-anywhere line-clamp-2 text-muted text-note">{description}</p>
        <div className="mt-auto flex gap-1.5 pt-1.5">
          {/* Use `aria-disabled` instead of `disabled`, so that the button still has the focus after an error. */}
          <ActionButton type="button" variant="secondary" aria-disabled={adding} onClick={() => adding || onAdd()}>
            <PlusIcon />
            {t(adding ? 'tpl.installing' : 'tpl.add')}
          </ActionButton>
          {onPreview && (
            <ActionButton type="button" variant="ghost" onClick={onPreview}>
              {preview}
            </ActionButton>
          )}
        </div>
      </div>
    </article>
  )
}
