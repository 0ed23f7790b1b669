import { useNavigate } from 'react-router'

/** Leaves for a new conversation, in which the prompt is sent at once as the user's own message. */
export function useAskAssistant() {
  const navigate = useNavigate()
  return (prompt: string) => void navigate('/', { state: { prompt } })
}
