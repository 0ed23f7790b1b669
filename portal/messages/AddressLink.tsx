import type { ReactNode } from 'react'
import { Link } from 'react-router'
import { safeApiPath, safePortalPath, safeWebUrl } from '#core/safeUrls.ts'

type Props = { address: unknown; title?: string; className?: string; children?: ReactNode }

/** A screen opens in place, a file downloads, the web opens apart; any other address is only text. */
export function AddressLink({ address, ...link }: Props) {
  const screen = safePortalPath(address)
  if (screen) return <Link to={screen} {...link} />
  const file = safeApiPath(address)
  if (file) return <a href={file} download {...link} />
  const web = safeWebUrl(address)
  return web ? <a href={web} target="_blank" rel="noopener noreferrer" {...link} /> : link.children
}
