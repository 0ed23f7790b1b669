import { type CSSProperties, Fragment } from 'react'

/** For each pattern, the size of its tile and the path of the part that keeps the full color. */
const TILES = [
  ['hatched', 7, 'M0 3.5 3.5 0H7L0 7zM7 3.5V7H3.5z'],
  ['lined', 5, 'M0 0h5v2H0z'],
  ['dotted', 5, 'M2.5 1.1a1.4 1.4 0 0 1 0 2.8 1.4 1.4 0 0 1 0-2.8z'],
] as const

/** Returns the CSS variables by which the `texture-…` classes find the masks with this `id`. */
export const textureMaskVariables = (id: string) =>
  Object.fromEntries(TILES.map(([name]) => [`--${name}-mask`, `url(#${id}${name})`])) as CSSProperties

/**
 * The masks that give the parts of a chart their patterns. Not CSS gradients, because Safari ignores those on SVG
 * shapes. Each chart has its own masks, because the masks of a hidden chart have no effect.
 */
export const TextureMasks = ({ id }: { id: string }) => (
  <svg aria-hidden="true" className="absolute size-0">
    {TILES.map(([name, size, path]) => (
      <Fragment key={name}>
        <pattern id={`${id}${name}-tile`} width={size} height={size} patternUnits="userSpaceOnUse" fill="white">
          <path d={`M0 0h${size}v${size}H0z`} fillOpacity={0.3} />
          <path d={path} />
        </pattern>
        <mask id={id + name} style={{ maskType: 'alpha' }}>
          <rect width={9999} height={9999} fill={`url(#${id}${name}-tile)`} />
        </mask>
      </Fragment>
    ))}
  </svg>
)
