import type { ReactNode } from 'react'
import { Link } from 'react-router'
import { safeApiPath, safePortalPath, safeWebUrl } from '#core/safeUrls.ts'

type Props = { url: unknown; title?: string; className?: string; children?: ReactNode }

/**
 * A link that behaves according to its address: a portal page opens here, a file is downloaded, a website opens in a
 * new tab. Any other address becomes plain text.
 */
export function SafeLink({ url, ...link }: Props) {
  const screen = safePortalPath(url)
  if (screen) return <Link to={screen} {...link} />
  const file = safeApiPath(url)
  if (file) return <a href={file} download {...link} />
  const web = safeWebUrl(url)
  return web ? <a href={web} target="_blank" rel="noopener noreferrer" {...link} /> : link.children
}
