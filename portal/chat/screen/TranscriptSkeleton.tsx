import { Skeleton, SkeletonBlock } from '#kit/loading/skeletonShapes.tsx'
import { commonTexts } from '#locale/texts/common.ts'
import { useTexts } from '#locale/translate.ts'

export const TRANSCRIPT_COLUMN = 'mx-auto max-w-236 px-4 pt-4.5 md:px-11'

function ChatTurnSkeleton() {
  return (
    <div className="grid gap-3.5">
      <SkeletonBlock className="mb-3 h-11.5 w-2/5 justify-self-end rounded-[20px] rounded-br-md bg-soft" />
      <SkeletonBlock className="mb-2 w-36" />
      <SkeletonBlock className="w-4/5" />
      <SkeletonBlock className="w-2/3" />
      <SkeletonBlock className="w-2/5" />
    </div>
  )
}

export function TranscriptSkeleton() {
  const t = useTexts(commonTexts)
  return (
    <Skeleton label={t('c.cargando')} className="grid gap-10">
      <ChatTurnSkeleton />
      <ChatTurnSkeleton />
    </Skeleton>
  )
}
