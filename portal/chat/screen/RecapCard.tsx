import { useQuery, useQueryClient } from '@tanstack/react-query'
import { memo, useEffect, useState } from 'react'
import { returnFocusToComposer } from '#conversations/composerBus.ts'
import { apiClient } from '#core/api/apiClient.ts'
import { IconButton } from '#core/ui/Button.tsx'
import { Card, CardContent, CardHeader, CardTitle } from '#core/ui/Card.tsx'
import { ClockIcon, CloseIcon } from '#locale/brivokUiIcons.ts'
import { chatTexts } from '#locale/texts/chat.ts'
import { commonTexts } from '#locale/texts/common.ts'
import { useTexts } from '#locale/translate.ts'
import { MarkdownLazy } from '#messages/markdown/MarkdownLazy.tsx'

type Props = { conversationId: string; streaming: boolean; lastMessageId?: number }

/** Summarizes the conversation for a user who returns to it. Disappears as soon as the conversation continues. */
export const RecapCard = memo(function RecapCard({ conversationId, streaming, lastMessageId }: Props) {
  const t = useTexts(commonTexts, chatTexts)
  const cache = useQueryClient()
  const [closed, setClosed] = useState(false)
  const [initialLastMessageId] = useState(streaming ? undefined : lastMessageId)
  const hasContinued = streaming || lastMessageId === undefined || lastMessageId !== initialLastMessageId
  const { data } = useQuery({
    queryKey: ['recap', conversationId],
    queryFn: () => apiClient.recap(conversationId),
    enabled: !hasContinued,
    staleTime: Number.POSITIVE_INFINITY,
    retry: false,
  })

  // Discard the summary, so that the next visit fetches a new one.
  useEffect(() => {
    if (hasContinued) void cache.resetQueries({ queryKey: ['recap', conversationId] })
  }, [hasContinued, cache, conversationId])

  function close() {
    setClosed(true)
    returnFocusToComposer(conversationId)
  }

  if (closed || hasContinued || !data?.recap) return null
  return (
    <Card className="mt-4 animate-fade-in px-4.5 py-4">
      <CardHeader className="mb-2.5 items-center">
        <span className="grid size-7 place-items-center rounded-[9px] bg-current/11 text-tone-violet">
          <ClockIcon />
        </span>
        <CardTitle className="flex-1">{t('screen.recap')}</CardTitle>
        <IconButton label={t('c.cerrar')} onClick={close} className="-mr-1.5 size-7 [&_svg]:size-4">
          <CloseIcon />
        </IconButton>
      </CardHeader>
      <CardContent>
        <MarkdownLazy text={data.recap} />
      </CardContent>
    </Card>
  )
})
