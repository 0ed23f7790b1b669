import { useQuery } from '@tanstack/react-query'
import { useEffect, useState } from 'react'
import { runWhenIdle } from '#base/runWhenIdle.ts'
import { infoQuery } from '#core/session.ts'
import { BrandLogo } from '#core/ui/BrandLogo.tsx'
import { TopProgressBar } from '#kit/loading/TopProgressBar.tsx'
import { greeting } from '#locale/language.ts'
import { chatScreenTexts } from '#locale/texts/chatScreen.ts'
import { useTexts } from '#locale/translate.ts'
import { Composer } from '../composer/Composer.tsx'
import { ConversationView } from './lazyConversationView.ts'
import { ProposalCards } from './ProposalCards.tsx'
import { useSendMessageFromRouter } from './useSendMessageFromRouter.ts'
import { useStartConversation } from './useStartConversation.ts'

function StartScreen({ onNewChat }: { onNewChat(): void }) {
  const t = useTexts(chatScreenTexts)
  const name = useQuery(infoQuery).data?.user
  const conversationStart = useStartConversation()
  const { start, starting } = conversationStart
  useSendMessageFromRouter(conversationStart, onNewChat)
  useEffect(() => runWhenIdle(ConversationView.preload), [])

  return (
    <div className="min-w-0 flex-1 scroll-pb-14 overflow-y-auto">
      <TopProgressBar active={starting} className="absolute inset-x-0 top-0 z-menu" />
      <div className="mx-auto max-w-240 px-4 pt-[6vh] pb-10 md:px-6 xl:px-11">
        {/* Hide the logo in a low window, where it would push the composer's buttons out of view. */}
        <div className="mb-8 grid justify-items-center gap-5 text-center [@media(height<30rem)]:[&>img]:hidden">
          <BrandLogo size={72} />
          <h2 className="text-display max-sm:text-title">
            {greeting(name, t.language)}
            <br />
            <span className="text-muted">{t('screen.question')}</span>
          </h2>
        </div>
        <Composer
          hero
          takesFocus
          blocked={starting}
          onSend={async (text, files, sociedad, origin) => {
            await start({ text, files, sociedad, origin })
          }}
        />
        <ProposalCards blocked={starting} onResolve={(text) => start({ text })} />
      </div>
    </div>
  )
}

/**
 * The page of the new chat. If the user clicks "Nueva conversación" while a first message is still being sent, the page
 * remounts with an empty composer.
 */
export function NewChat() {
  const [count, setCount] = useState(0)
  return <StartScreen key={count} onNewChat={() => setCount(count + 1)} />
}
