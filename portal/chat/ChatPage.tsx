import { useParams } from 'react-router'
import { SidePanel } from './panels/SidePanel.tsx'
import { Conversation } from './screen/Conversation.tsx'
import { NewChat } from './screen/NewChat.tsx'
import { ChatTopBar } from './topbar/ChatTopBar.tsx'

export function ChatPage() {
  const { id } = useParams()
  return (
    <div className="flex min-h-0 flex-1 flex-col bg-sheet">
      <ChatTopBar />
      <div className="flex min-h-0 flex-1">
        {id ? <Conversation key={id} id={id} /> : <NewChat />}
        <SidePanel conversationId={id} />
      </div>
    </div>
  )
}
