import { PlatformBadge } from '#core/platforms/PlatformBadge.tsx'
import { BuildingLibraryIcon } from '#locale/brivokUiIcons.ts'
import { platformLogoUrl } from '#locale/platformLogos.ts'

export function BankLogo({ bank, platform, size = 36 }: { bank: string; platform?: string; size?: number }) {
  return (
    <PlatformBadge
      platform={platformLogoUrl(platform) ? platform : bank}
      size={size}
      fallback={<BuildingLibraryIcon strokeWidth={1.5} className="size-[1.1em]" />}
    />
  )
}
