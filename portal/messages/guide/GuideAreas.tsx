/*
 * Holds the building blocks with which the guide draws its areas: a compact tile that opens an
 * area, and a full section with the area's capabilities. The section puts a prompt button under
 * each capability, and the same button also serves the featured prompts. Nothing here keeps state;
 * clicks go to the callbacks that the parent passes down. A missing send callback travels down to
 * the buttons, which then turn themselves off.
 */
import type { ReactNode } from 'react'
import { classNames } from '#core/ui/classNames.ts'
import { Pill } from '#core/ui/Pill.tsx'
import { ArrowRightIcon, ChevronRightIcon } from '#locale/brivokUiIcons.ts'
import type { Language } from '#locale/language.ts'
import { createCardTranslator } from '../cards/parts/createCardTranslator.ts'
import { ScreenButton } from '../results/ScreenLinks.tsx'
import type { CapabilityCategory } from './capabilities.ts'

export const GUIDE_GRID = 'grid grid-cols-1 gap-2 @xl:grid-cols-2'

/** Sends an example to the agent. Undefined if nothing can be sent. */
export type SendPrompt = ((prompt: string) => unknown) | undefined

/**
 * `prompt` is what gets sent, while `children` is what is drawn. The two can differ, as when a
 * label stands above the prompt.
 */
type PromptProps = { prompt: string; onSend: SendPrompt; className?: string; children: ReactNode }

/**
 * A button that sends its prompt exactly as given; trimming serves just to detect a blank one. If
 * nothing can be sent, the button stays in place but is disabled, so the example can still be
 * read. The title holds the whole prompt, because callers cut off long text.
 */
export function PromptButton({ prompt, onSend, className, children }: PromptProps) {
  return (
    <button
      type="button"
      title={prompt}
      disabled={!onSend || !prompt.trim()}
      onClick={() => onSend?.(prompt)}
      className={classNames(
        'touch-target flex items-center gap-2.5 rounded-control border border-line bg-surface px-3 py-2 text-left transition-colors enabled:hover:border-accent/40 disabled:opacity-50',
        className,
      )}
    >
      {children}
      {onSend && <ArrowRightIcon className="ml-auto size-3.5 text-accent" />}
    </button>
  )
}

/**
 * The whole tile is one button, so it is built from spans: HTML allows neither block elements nor
 * further buttons inside a button. The capability titles are therefore plain labels that cannot be
 * clicked on their own.
 */
export function CapabilityCategoryTile({ area, onSelect }: { area: CapabilityCategory; onSelect: () => void }) {
  return (
    <button
      type="button"
      onClick={onSelect}
      className="flex flex-col gap-1.5 rounded-control bg-soft p-3 text-left transition-colors hover:bg-accent-soft"
    >
      <span className="flex w-full items-center gap-2">
        <area.icon className="text-accent" />
        <span className="flex-1 truncate font-semibold">{area.titulo}</span>
        <Pill className="bg-surface">{area.items.length}</Pill>
        <ChevronRightIcon className="size-3.5 text-muted" />
      </span>
      {area.resumen && <span className="line-clamp-2 text-muted text-note">{area.resumen}</span>}
      <span className="flex w-full flex-wrap gap-1">
        {area.items.map(({ titulo }, index) => (
          <span key={index} className="truncate rounded-full bg-surface px-2 py-0.5 text-caption text-muted">
            {titulo}
          </span>
        ))}
      </span>
    </button>
  )
}

type SectionProps = { area: CapabilityCategory; l: Language; onSend: SendPrompt }

/**
 * Shows an area in full. During a search, `area` can be a copy that holds just the matching
 * capabilities, so don't take its items for the complete list. The link to the area's screen falls
 * back to a general label if the area brings none.
 */
export function CapabilityCategorySection({ area, l, onSend }: SectionProps) {
  const t = createCardTranslator(l)
  return (
    <div className="space-y-2">
      <div className="flex flex-wrap items-start gap-2">
        <area.icon className="mt-0.5 text-accent" />
        <div className="min-w-0 flex-1 basis-40">
          <h4 className="font-semibold">{area.titulo}</h4>
          {area.resumen && <p className="text-muted text-note">{area.resumen}</p>}
        </div>
        <ScreenButton url={area.ruta} label={area.rutaLabel || t('guide.open')} />
      </div>
      <ul className={GUIDE_GRID}>
        {area.items.map(({ titulo, detalle, ejemplo }, index) => (
          <li key={index} className="flex flex-col rounded-control bg-soft p-3">
            <p className="font-semibold">{titulo}</p>
            <p className="mb-2 flex-1 text-muted text-note">{detalle}</p>
            <PromptButton prompt={ejemplo} onSend={onSend} className="rounded-compact py-1.5 text-note">
              <span className="truncate">“{ejemplo}”</span>
            </PromptButton>
          </li>
        ))}
      </ul>
    </div>
  )
}
