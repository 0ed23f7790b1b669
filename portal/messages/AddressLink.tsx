import type { ReactNode } from 'react'
import { Link } from 'react-router'
import { apiPath, portalPath, webAddress } from '#core/addresses.ts'

type Props = { address: unknown; title?: string; className?: string; children?: ReactNode }

/** A screen opens in place, a file downloads, the web opens apart; any other address is only text. */
export function AddressLink({ address, ...link }: Props) {
  const screen = portalPath(address)
  if (screen) return <Link to={screen} {...link} />
  const file = apiPath(address)
  if (file) return <a href={file} download {...link} />
  const web = webAddress(address)
  return web ? <a href={web} target="_blank" rel="noopener noreferrer" {...link} /> : link.children
}
