import { useQuery } from '@tanstack/react-query'
import { boardQuery } from '#core/queries.ts'
import { EmptyState } from '#kit/loading/ScreenState.tsx'
import { repeat, SkeletonBlock } from '#kit/loading/skeletonShapes.tsx'
import { sectionIcon } from '#locale/sectionIcons.ts'
import { templateTexts } from '#locale/texts/templates.ts'
import { useTexts } from '#locale/translate.ts'
import { templateArtworkKind } from './artworkKind.ts'
import { type GalleryEntries, hasSectionForTemplate, ORIGIN_LABELS } from './galleryEntries.ts'
import { TemplateCard } from './TemplateCard.tsx'
import type { AddToMenu } from './useAddToMenu.ts'

type Props = {
  entries: GalleryEntries
  /** The state of the request for the templates. */
  loading: boolean
  failed: boolean
  addToMenu: AddToMenu
  onPreview: (id: string, opener: HTMLElement) => void
}

export function GalleryCards({ entries: { modules, templates }, loading, failed, addToMenu, onPreview }: Props) {
  const t = useTexts(templateTexts)
  const { data: board } = useQuery({ ...boardQuery, staleTime: 60_000 })
  if (!modules.length && !templates.length) {
    return !failed && <EmptyState className="py-20">{t(loading ? 'tpl.loading' : 'tpl.empty')}</EmptyState>
  }
  return (
    <div className="grid gap-4 sm:grid-cols-2 lg:grid-cols-3">
      {modules.map((module) => (
        <TemplateCard
          key={module.id}
          name={module.titulo}
          description={t(`tpl.module_${module.id}`)}
          category={module.categoria}
          artwork={module.id}
          Icon={module.Icon}
          {...addToMenu.moduleProps(module)}
        />
      ))}
      {templates.map((template) => {
        const origin = ORIGIN_LABELS.get(template.origen)
        return (
          <TemplateCard
            key={template.id}
            name={template.nombre}
            description={template.descripcion}
            category={template.categoria || (origin && t(origin))}
            artwork={templateArtworkKind(template.id, template.icono)}
            Icon={sectionIcon(template.icono)}
            inMenu={hasSectionForTemplate(template, board)}
            {...addToMenu.templateProps(template)}
            onPreview={({ currentTarget }) => onPreview(template.id, currentTarget)}
          />
        )
      })}
      {loading && repeat(3, () => <SkeletonBlock className="h-71 animate-pulse rounded-card" />)}
    </div>
  )
}
