import { useCan } from '#core/access.ts'
import type { TemplateRecord } from '#core/api/boardRecords.ts'
import { Button, IconButton } from '#core/ui/Button.tsx'
import { Card } from '#core/ui/Card.tsx'
import { Pill } from '#core/ui/Pill.tsx'
import { ActionLine } from '#kit/actions/ActionLine.tsx'
import { ErrorBoundary } from '#kit/loading/ErrorBoundary.tsx'
import { ChevronLeftIcon, PlusIcon } from '#locale/brivokUiIcons.ts'
import { sectionIcon } from '#locale/sectionIcons.ts'
import { templateTexts } from '#locale/texts/templates.ts'
import { useTexts } from '#locale/translate.ts'
import { ORIGIN_LABELS } from './galleryEntries.ts'
import { TemplatePreviewPane } from './TemplatePreviewPane.tsx'
import type { AddToMenu } from './useAddToMenu.ts'

type Props = { template: TemplateRecord; addToMenu: AddToMenu; onBack: () => void }

export function TemplateDetail({ template, addToMenu, onBack }: Props) {
  const t = useTexts(templateTexts)
  const can = useCan()
  const Icon = sectionIcon(template.icono)
  const origin = ORIGIN_LABELS.get(template.origen)
  const { adding: busy, onAdd } = addToMenu.templateProps(template)
  return (
    <div className="space-y-3.5">
      <Card className="flex flex-wrap items-center gap-3 p-3">
        <IconButton autoFocus label={t('tpl.back')} title={t('tpl.back')} onClick={onBack}>
          <ChevronLeftIcon />
        </IconButton>
        <span className="grid size-10 shrink-0 place-items-center rounded-control bg-accent-soft text-accent">
          <Icon className="size-5" />
        </span>
        <div className="min-w-0 flex-1 basis-40">
          <div className="flex flex-wrap items-center gap-x-2 gap-y-1">
            <h3 className="wrap-anywhere font-semibold text-card">{template.nombre}</h3>
            {template.categoria && <Pill>{template.categoria}</Pill>}
            {origin && <Pill tone="accent">{t(origin)}</Pill>}
          </div>
          <p title={template.descripcion} className="wrap-anywhere text-muted text-note sm:truncate">
            {template.descripcion}
          </p>
        </div>
        {can('editar_tablero') && (
          <Button variant="dark" aria-disabled={busy} onClick={onAdd} className="max-sm:w-full">
            <PlusIcon />
            {t(busy ? 'tpl.installing' : 'tpl.use')}
          </Button>
        )}
      </Card>
      <ActionLine error={addToMenu.error} />
      <ErrorBoundary>
        <TemplatePreviewPane id={template.id} />
      </ErrorBoundary>
    </div>
  )
}
