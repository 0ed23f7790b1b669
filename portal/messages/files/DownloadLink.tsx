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
  /** Can hide the label, at every width or only at some. */
  labelClassName?: string
}

/** A download button. Renders nothing if the address is neither on our server nor on the web. */
export function DownloadLink({ address, name, labelClassName, ...look }: Props) {
  const label = useTexts(filesTexts)('files.download')
  const own = safeApiPath(address)
  const href = own ?? safeWebUrl(address)
  if (!href) return null
  // Browsers ignore `download` for other sites. Without a new tab, the file would replace the portal.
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
