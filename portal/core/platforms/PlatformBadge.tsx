import { type ReactNode, useState } from 'react'
import { platformLogoUrl } from '#locale/platformLogos.ts'
import { classNames } from '../ui/classNames.ts'
import { LogoPicture } from './LogoPicture.tsx'

type BadgeProps = {
  platform?: string | null
  size?: number
  fallback?: ReactNode
  framed?: boolean
  className?: string
}

export function PlatformBadge({ platform, size = 20, fallback, framed = true, className }: BadgeProps) {
  const [failed, setFailed] = useState<string>()
  const found = platformLogoUrl(platform)
  const picture = found && found !== failed ? { src: found, onError: () => setFailed(found) } : undefined

  if (!picture && !fallback) return null
  if (!framed) return picture ? <LogoPicture {...picture} size={size} className={className} /> : fallback
  return (
    <span
      aria-hidden="true"
      data-brand-surface={picture && ''}
      style={{ width: size, height: size }}
      className={classNames(
        'inline-flex shrink-0 items-center justify-center overflow-hidden rounded-full border border-line',
        picture ? 'bg-white' : 'bg-soft text-muted',
        className,
      )}
    >
      {picture ? (
        <LogoPicture {...picture} size={Math.max(10, Math.round(size * 0.7))} />
      ) : (
        <span className="flex font-bold leading-none" style={{ fontSize: size * 0.42 }}>
          {fallback}
        </span>
      )}
    </span>
  )
}

type NameProps = Omit<BadgeProps, 'framed'> & { name: string; labelClassName?: string }

export function PlatformName({ name, platform, size, fallback, className, labelClassName = 'truncate' }: NameProps) {
  return (
    <span className={classNames('inline-flex min-w-0 max-w-full items-center gap-2', className)}>
      <PlatformBadge platform={platform || name} size={size} fallback={fallback} />
      <span title={name} className={labelClassName}>
        {name || platform}
      </span>
    </span>
  )
}
