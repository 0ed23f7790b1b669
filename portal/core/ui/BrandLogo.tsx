const LOGO = '/brivok-logo.svg'
const SOURCES = [...[30, 60, 90, 180].map((width) => `/brivok-logo-small-${width}.png ${width}w`), `${LOGO} 480w`].join(
  ', ',
)

export function BrandLogo({ size = 36 }: { size?: number }) {
  return (
    <img
      src={LOGO}
      srcSet={SOURCES}
      sizes={`${size}px`}
      width={size}
      height={size}
      alt="BRIVOK"
      draggable={false}
      className="shrink-0"
    />
  )
}
