import { spendPress } from '#base/press.ts'
import { apiPath, webAddress } from '#core/addresses.ts'
import { buttonVariants } from '#core/ui/Button.tsx'
import { DownloadIcon } from '#locale/brivokUiIcons.ts'
import { filesTexts } from '#locale/texts/files.ts'
import { useTexts } from '#locale/translate.ts'

type Props = Parameters<typeof buttonVariants>[0] & {
  address: unknown
  /** The name under which the file is saved. */
  name: string
  /** Hides the word, at every width or at some. */
  wordClassName?: string
}

/** Nothing is drawn for an address that is neither our server's nor the web's. */
export function DownloadLink({ address, name, wordClassName, ...look }: Props) {
  const word = useTexts(filesTexts)('files.download')
  const own = apiPath(address)
  const href = own ?? webAddress(address)
  if (!href) return null
  // Browsers ignore `download` on another site's address, and would put that page in the portal's place.
  const apart = !own && { target: '_blank', rel: 'noopener noreferrer' }
  return (
    <a
      href={href}
      download={name}
      aria-label={word}
      title={word}
      onClick={spendPress}
      className={buttonVariants(look)}
      {...apart}
    >
      <DownloadIcon />
      <span className={wordClassName}>{word}</span>
    </a>
  )
}
