import { INSTITUTIONS } from '#locale/institutions.ts'
import { KIND_ICONS, platformInitials } from '#locale/platformLogos.ts'
import { PlatformBadge, PlatformName } from './PlatformBadge.tsx'
import { PlatformLogo, PlatformTile } from './PlatformTile.tsx'

const NAMES = ['Banco Santander Río', 'Mercado Pago', 'Caja chica', 'Cooperativa de Crédito del Litoral Limitada']

export const Tiles = () => (
  <div className="flex flex-wrap items-center gap-2">
    <PlatformTile platform="Galicia" />
    {[...KIND_ICONS.keys(), 'mail'].map((kind) => (
      <PlatformTile key={kind} kind={kind} />
    ))}
    <PlatformLogo platform="Payway" />
    <PlatformLogo platform="Desconocida" />
  </div>
)

export const Badges = () => (
  <div className="flex items-center gap-2">
    {[12, 20, 36, 64].map((size) => (
      <PlatformBadge key={size} platform="Visa Débito" size={size} />
    ))}
    <PlatformBadge platform="Visa" framed={false} />
    <PlatformBadge size={36} fallback="CA" />
  </div>
)

export const Names = () => (
  <div className="flex w-56 flex-col gap-2">
    {NAMES.map((name) => (
      <PlatformName key={name} name={name} fallback={platformInitials(name)} />
    ))}
  </div>
)

export const EveryMark = () => (
  <div className="grid grid-cols-[repeat(auto-fill,10rem)] gap-2">
    {INSTITUTIONS.map(({ file, names: [name = file] }) => (
      <PlatformName key={file} name={name} size={28} />
    ))}
  </div>
)
