/*
 * Lays out source cards in a responsive grid, with placeholders until the first cards exist. Each
 * card shows its platform, description and status, and one button stretched over it opens the
 * detail given in the card's data.
 */
import { useId } from 'react'
import { useCan } from '#core/access.ts'
import { PlatformTile } from '#core/platforms/PlatformTile.tsx'
import { classNames } from '#core/ui/classNames.ts'
import { repeat } from '#kit/loading/skeletonShapes.tsx'
import { ChevronRightIcon } from '#locale/brivokUiIcons.ts'
import { platformKindLabel } from '#locale/platformLogos.ts'
import { sourceTexts } from '#locale/texts/sources.ts'
import { useTexts } from '#locale/translate.ts'
import { DetailButton } from '../parts/DetailView.tsx'
import type { SourceCard } from './sourceCards.ts'

/**
 * `key` is a field of the card data here. React does not pass its own `key` to a component, which
 * is why the card comes in as a single prop.
 */
function SourceButton({
  card: { key, name, kind, description, access, preparing, status, detail },
}: {
  card: SourceCard
}) {
  const t = useTexts(sourceTexts)
  // Ties the status line to the button through aria-describedby, so it is read as a description
  // after the button's name.
  const id = useId()
  // The permission changes only the wording. Without it the card still opens, but its button is
  // named after the source alone and the edit or set-up line is missing.
  const permitted = useCan()('conexiones')
  // Preparing wins over access: a card with both gets the warning colour, though its text still
  // offers editing.
  const dotColor = preparing ? 'bg-warn' : access ? 'bg-ok' : 'bg-muted/50'
  return (
    <div className="relative flex min-w-0 flex-col gap-2.5 rounded-card border border-line p-3.5 transition-colors hover:bg-soft">
      <div className="flex items-center gap-3">
        <PlatformTile platform={key} kind={kind} size={42} />
        <div className="min-w-0 flex-1">
          <p className="truncate font-semibold text-card">{name}</p>
          <p className="text-caption text-muted">{platformKindLabel(kind, t.language)}</p>
        </div>
        <ChevronRightIcon className="size-4 shrink-0 text-muted" />
      </div>
      <p className="line-clamp-2 text-muted text-note">{description}</p>
      <div className="mt-auto grid gap-1 text-caption">
        <p id={id} className="flex items-center gap-1.5">
          <span className={classNames('size-1.75 rounded-full', dotColor)} />
          {status}
        </p>
        {permitted && <p className="font-semibold text-accent">{t(access ? 'source.edit' : 'source.set_up')}</p>}
      </div>
      {/* The button lies over the whole card. If it contained the card, screen readers would read the whole text as the
          button's name. */}
      <DetailButton
        detail={detail}
        aria-label={permitted ? t(access ? 'source.edit_named' : 'source.set_up_named', { name }) : name}
        aria-describedby={id}
        className="absolute -inset-px rounded-card"
      />
    </div>
  )
}

export function SourceGrid({ cards, loading }: { cards: SourceCard[]; loading: boolean }) {
  // The four placeholders need both loading and an empty list, so cards that arrive early replace
  // them while aria-busy stays true. React keys join the detail's kind and id, so equal ids of
  // different kinds do not clash.
  return (
    <div aria-busy={loading} className="grid min-[700px]:grid-cols-2 @3xl:grid-cols-3 grid-cols-1 gap-3 empty:hidden">
      {loading && !cards.length && repeat(4, () => <div className="h-40 animate-pulse rounded-card bg-ink/7" />)}
      {cards.map((card) => (
        <SourceButton key={`${card.detail.kind} ${card.detail.id}`} card={card} />
      ))}
    </div>
  )
}
