type Props = { label: string; amount: string; note?: string }

/** A figure of a `dl` inside a card, where a `StatTile` would be a card in a card. */
export const AmountFact = ({ label, amount, note }: Props) => (
  <div className="rounded-control bg-soft px-3.5 py-2.5">
    <dt className="text-muted text-note">{label}</dt>
    <dd className="figures whitespace-nowrap font-bold text-card">{amount}</dd>
    {note && <dd className="text-caption text-muted">{note}</dd>}
  </div>
)

/**
 * Tiles that stand in a card lose its edge and its shadow. Where they do not fit side by side, label and figure share a
 * line, so that three of them do not push what follows out of sight.
 */
export const FLAT_TILE =
  'rounded-control border-0 bg-soft shadow-none! @max-xl:flex @max-xl:flex-wrap @max-xl:items-center @max-xl:justify-between @max-xl:gap-x-3 @max-xl:space-y-0 @max-xl:py-1 @max-xl:[--tile-span:2]'
