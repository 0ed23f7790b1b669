import { Button } from '#core/ui/Button.tsx'
import { CardTitle, Panel } from '#core/ui/Card.tsx'

type Props = { title: string; hint: string; action: string; onClick: () => void }

/** Replaces an empty screen with a button for the next step. */
export function NextStepPrompt({ title, hint, action, onClick }: Props) {
  return (
    <Panel className="grid justify-items-center gap-1 px-6 py-12 text-center">
      <CardTitle as="h2" className="whitespace-normal">
        {title}
      </CardTitle>
      <p className="mb-3 max-w-prose text-compact text-muted">{hint}</p>
      <Button variant="dark" onClick={onClick}>
        {action}
      </Button>
    </Panel>
  )
}
