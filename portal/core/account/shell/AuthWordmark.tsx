import { BrandLogo } from '../../ui/BrandLogo.tsx'

/** `darkText` is for a background that stays light in dark mode. */
export function AuthWordmark({ darkText = false }: { darkText?: boolean }) {
  return (
    <a
      href="/"
      aria-label="BRIVOK AI"
      className="flex shrink-0 items-center gap-2.75 rounded-compact font-bold text-[17px]"
    >
      <BrandLogo size={30} />
      <span className={darkText ? 'text-brand-night' : 'text-ink'}>
        BRIVOK <span className={`font-medium ${darkText ? 'text-brand' : 'text-accent'}`}>AI</span>
      </span>
    </a>
  )
}
