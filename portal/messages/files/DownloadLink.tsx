import { ignoreDoubleClick } from '#base/press.ts'
import { safeApiPath, safeWebUrl } from '#core/safeUrls.ts'
import { buttonVariants } from '#core/ui/Button.tsx'
import { DownloadIcon } from '#locale/brivokUiIcons.ts'
import { filesTexts } from '#locale/texts/files.ts'
import { useTexts } from '#locale/translate.ts'

type Props = Parameters<typeof buttonVariants>[0] & {
  address: unknown
  /** The name under which the file is saved. */
  name: string
  /** Hides the word, at every width or at some. */
  labelClassName?: string
}

/** Nothing is drawn for an address that is neither our server's nor the web's. */
export function DownloadLink({ address, name, labelClassName, ...look }: Props) {
  const label = useTexts(filesTexts)('files.download')
  const own = safeApiPath(address)
  const href = own ?? safeWebUrl(address)
  if (!href) return null
  // Browsers ignore `download` on another site's address, and would put that page in the portal's place.
  const apart = !own && { target: '_blank', rel: 'noopener noreferrer' }
  return (
    <a
      href={href}
      download={name}
      aria-label={label}
      title={label}
      onClick={ignoreDoubleClick}
      className={buttonVariants(look)}
      {...apart}
    >
      <DownloadIcon />
      <span className={labelClassName}>{label}</span>
    </a>
  )
}
