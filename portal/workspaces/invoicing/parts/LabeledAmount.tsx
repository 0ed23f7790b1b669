type Props = { label: string; amount: string; note?: string }

/** An amount in a `dl` inside a card. Unlike a `StatTile`, it does not look like a card itself. */
export const LabeledAmount = ({ label, amount, note }: Props) => (
  <div className="rounded-control bg-soft px-3.5 py-2.5">
    <dt className="text-muted text-note">{label}</dt>
    <dd className="figures whitespace-nowrap font-bold text-card">{amount}</dd>
    {note && <dd className="text-caption text-muted">{note}</dd>}
  </div>
)

/**
 * The style of tiles inside a card, without border and shadow. In a narrow card, label and amount share a line, so that
 * three tiles do not push the content below out of view.
 */
export const FLAT_TILE =
  'rounded-control border-0 bg-soft shadow-none! @max-xl:flex @max-xl:flex-wrap @max-xl:items-center @max-xl:justify-between @max-xl:gap-x-3 @max-xl:space-y-0 @max-xl:py-1 @max-xl:[--tile-span:2]'
