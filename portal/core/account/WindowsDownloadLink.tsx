import type { ComponentProps } from 'react'
import { DownloadIcon } from '#locale/brivokUiIcons.ts'
import { desktopBridge } from '../desktopBridge.ts'

type Props = Omit<ComponentProps<'a'>, 'href' | 'children'> & {
  english?: boolean
  portuguese?: boolean
  iconOnly?: boolean
  /** False if the caller shows its own tooltip for the link. */
  nativeTooltip?: boolean
}

export function WindowsDownloadLink({ english, portuguese, iconOnly, nativeTooltip = true, ...link }: Props) {
  if (desktopBridge()) return null
  const label = (english && 'Download for Windows') || (portuguese && 'Baixar para Windows') || 'Descargar para Windows'
  return (
    <a
      {...link}
      href="/desktop/download/windows"
      aria-label={label}
      title={iconOnly && nativeTooltip ? label : undefined}
    >
      <DownloadIcon />
      {!iconOnly && label}
    </a>
  )
}
