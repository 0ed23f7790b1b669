import { useQuery } from '@tanstack/react-query'
import { DEFAULT_LOGO_URL, platformKindIcon, platformLogoUrl } from '#locale/platformLogos.ts'
import { classNames } from '../ui/classNames.ts'
import { LogoPicture } from './LogoPicture.tsx'
import { platformsQuery } from './platformsQuery.ts'

export function PlatformKindIcon({ kind, className }: { kind?: string | null; className?: string }) {
  const KindIcon = platformKindIcon(kind)
  return <KindIcon strokeWidth={1.7} className={className} />
}

function Tile({ logo, kind, size }: { logo?: string; kind?: string | null; size: number }) {
  return (
    <span
      data-brand-surface={logo ? '' : undefined}
      style={{ width: size, height: size }}
      className={classNames(
        'inline-flex shrink-0 items-center justify-center rounded-[14px] border border-line',
        logo ? 'bg-white' : 'bg-surface',
      )}
    >
      {logo ? (
        <LogoPicture src={logo} size={Math.round(size * 0.62)} />
      ) : (
        <PlatformKindIcon kind={kind} className="size-[55%] text-muted" />
      )}
    </span>
  )
}

type TileProps = { platform?: string | null; kind?: string | null; size?: number }

export function PlatformTile({ platform, kind, size = 48 }: TileProps) {
  return <Tile logo={platformLogoUrl(platform)} kind={kind} size={size} />
}

/** A platform's tile, for callers that know only the platform's code. */
export function PlatformLogo({ platform, size = 30 }: Omit<TileProps, 'kind'>) {
  const listed = useQuery(platformsQuery).data?.find((known) => known.platform === platform)
  return (
    <Tile logo={platformLogoUrl(platform) ?? (listed ? undefined : DEFAULT_LOGO_URL)} kind={listed?.kind} size={size} />
  )
}
