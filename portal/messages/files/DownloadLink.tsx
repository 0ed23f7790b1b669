import { ignoreDoubleClick } from '#base/clicks.ts'
import { safeApiPath, safeWebUrl } from '#core/safeUrls.ts'
import { buttonVariants } from '#core/ui/Button.tsx'
import { DownloadIcon } from '#locale/brivokUiIcons.ts'
import { filesTexts } from '#locale/texts/files.ts'
import { useTexts } from '#locale/translate.ts'

type Props = Parameters<typeof buttonVariants>[0] & {
  url: unknown
  /** The name under which the file is saved. */
  name: string
  /** Classes of the label, for example to hide it in a narrow card. */
  labelClassName?: string
}

/**
 * The paths of files. All others return company data as JSON, in which a tricked assistant can hide a script. Saved as
 * "Informe.html" and opened from the disk, it would send the data to a stranger.
 */
const FILE_PATH =
  /^\/api\/((exports|conversations\/[\w-]+\/archivos)\/[\w-]+(\?|$)|workspace\/file\?ruta=[^&]*&download=1$)/

/** A download button. Renders nothing if the URL is unsafe. */
export function DownloadLink({ url, name, labelClassName, ...button }: Props) {
  const label = useTexts(filesTexts)('files.download')
  const apiPath = safeApiPath(url)
  const href = apiPath ?? safeWebUrl(url)
  if (!href) return null
  // Browsers ignore `download` for files on other sites. Open such a file in a new tab, since it would otherwise
  // replace the portal.
  const newTab = !apiPath && { target: '_blank', rel: 'noopener noreferrer' }
  return (
    <a
      href={href}
      // Without a name, the browser uses the server's name, or one that ends in ".json".
      download={FILE_PATH.test(href) ? name : ''}
      aria-label={label}
      title={label}
      onClick={ignoreDoubleClick}
      className={buttonVariants(button)}
      {...newTab}
    >
      <DownloadIcon />
      <span className={labelClassName}>{label}</span>
    </a>
  )
}
