import { classNames } from '../ui/classNames.ts'

type Props = { src: string; size: number; className?: string; onError?: () => void }

export function LogoPicture({ size, className, ...picture }: Props) {
  return (
    <img
      {...picture}
      alt=""
      draggable={false}
      style={{ width: size, height: size }}
      className={classNames('max-w-none shrink-0 object-contain', className)}
    />
  )
}
