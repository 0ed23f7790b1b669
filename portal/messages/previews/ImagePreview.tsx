import { useState } from 'react'
import { classNames } from '#core/ui/classNames.ts'
import { FailedState } from '#kit/loading/ScreenState.tsx'
import { filesTexts } from '#locale/texts/files.ts'
import { useTexts } from '#locale/translate.ts'
import { inlineFileUrl } from '../files/fileView.ts'
import { pictureSource } from '../pictureSource.ts'
import { PreviewBackdrop } from './paper.tsx'

/** A picture. Shows an error if it cannot be loaded, or if its URL is not allowed for pictures. */
export function Picture({ url, alt, className }: { url: unknown; alt: string; className?: string }) {
  const t = useTexts(filesTexts)
  const [failed, setFailed] = useState<string>()
  const source = pictureSource(url)
  if (!source || failed === source) {
    return <FailedState message={t('files.image_failed')} onRetry={source ? () => setFailed(undefined) : undefined} />
  }
  return (
    <img
      src={source}
      alt={alt}
      loading="lazy"
      onError={() => setFailed(source)}
      className={classNames('mx-auto max-w-full object-contain', className)}
    />
  )
}

type Props = { conversationId: string; fileId: string; nombre: string; inline?: boolean }

export function ImagePreview({ conversationId, fileId, nombre, inline }: Props) {
  const picture = { url: inlineFileUrl(conversationId, fileId), alt: nombre }
  return inline ? (
    <PreviewBackdrop className="items-center">
      <Picture {...picture} className="max-h-full" />
    </PreviewBackdrop>
  ) : (
    <div className="grid min-h-[32vh] items-center">
      <Picture {...picture} className="max-h-[70vh]" />
    </div>
  )
}
