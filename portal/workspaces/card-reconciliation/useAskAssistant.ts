import { useNavigate } from 'react-router'

/** Returns a function that opens a new conversation and sends the prompt at once as the user's message. */
export function useAskAssistant() {
  const navigate = useNavigate()
  return (prompt: string) => void navigate('/', { state: { prompt } })
}
