import type { ReactNode } from 'react'
import { Link } from 'react-router'
import { safeApiPath, safePortalPath, safeWebUrl } from '#core/safeUrls.ts'

type Props = { url: unknown; title?: string; className?: string; children?: ReactNode }

/**
 * A link to a page of the portal (opens in this tab), a file on our server (is downloaded) or a website (opens in a new
 * tab). If the URL is none of these, renders the children without a link.
 */
export function SafeLink({ url, ...link }: Props) {
  const pagePath = safePortalPath(url)
  if (pagePath) return <Link to={pagePath} {...link} />
  const filePath = safeApiPath(url)
  if (filePath) return <a href={filePath} download {...link} />
  const webUrl = safeWebUrl(url)
  return webUrl ? <a href={webUrl} target="_blank" rel="noopener noreferrer" {...link} /> : link.children
}
