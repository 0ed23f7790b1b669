import { Card } from '#core/ui/Card.tsx'
import { CUSTOMER_NAMES } from '../samples.fixture.ts'
import { ScrollRail } from './ScrollRail.tsx'
import { useScrollRail } from './useScrollRail.ts'

export function BesideAList() {
  const { ref, rail, update, jump } = useScrollRail()
  return (
    <Card className="relative max-w-xs">
      <div ref={ref} onScroll={update} className="h-80 overflow-y-auto p-2 [scrollbar-width:none]">
        {CUSTOMER_NAMES.map((name) => (
          <button key={name} type="button" className="block w-full truncate px-2.5 py-1.5 text-left">
            {name}
          </button>
        ))}
      </div>
      <ScrollRail rail={rail} onJump={jump} />
    </Card>
  )
}
