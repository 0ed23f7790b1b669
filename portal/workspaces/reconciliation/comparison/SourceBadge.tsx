import type { Side } from '#core/api/bankAccountingRecords.ts'
import { PlatformTile } from '#core/platforms/PlatformTile.tsx'
import { BuildingLibraryIcon, CreditCardIcon, Squares2X2Icon } from '#locale/brivokUiIcons.ts'
import { platformLogoUrl } from '#locale/platformLogos.ts'

const MAX_TILES = 3
const SQUARE = 'grid size-8 shrink-0 place-items-center rounded-control'
const ICONS = { erp: Squares2X2Icon, acquirer: CreditCardIcon, bank: BuildingLibraryIcon }

type Props = {
  /** The name of the source, or several names joined by " · ". */
  label: string
  rows?: ReadonlyArray<{ plataforma?: string | null }>
  side: Side
  /** Whether this is a sales run, whose side A contains payment platforms instead of a bank. */
  sales?: boolean
}

/** Shows the logos and the name of one side's sources. */
export function SourceBadge({ label, rows = [], side, sales }: Props) {
  const kind = side === 'contabilidad' ? 'erp' : sales ? 'acquirer' : 'bank'
  const Icon = ICONS[kind]
  const rowPlatforms = [...new Set(rows.flatMap(({ plataforma }) => plataforma || []))]
  const platforms = rowPlatforms.length ? rowPlatforms : label.split(' · ', 1).filter((name) => platformLogoUrl(name))
  return (
    <span className="flex min-w-0 items-center gap-2">
      {platforms.slice(0, MAX_TILES).map((platform) => (
        <PlatformTile key={platform} platform={platform} kind={kind} size={32} />
      ))}
      {platforms.length > MAX_TILES && (
        <span className={`${SQUARE} bg-soft text-caption text-muted`}>+{platforms.length - MAX_TILES}</span>
      )}
      {!platforms.length && (
        <span className={`${SQUARE} ${side === 'banco' ? 'bg-accent-soft text-accent' : 'bg-ok-soft text-ok'}`}>
          <Icon className="size-4" />
        </span>
      )}
      <span className="wrap-anywhere min-w-0">{label}</span>
    </span>
  )
}
