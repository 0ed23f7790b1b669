import { Card } from '#core/ui/Card.tsx'
import { CUSTOMER_NAMES } from '../samples.fixture.ts'
import { CustomScrollbar } from './CustomScrollbar.tsx'
import { useCustomScrollbar } from './useCustomScrollbar.ts'

export function BesideAList() {
  const { ref, rail, update, jump } = useCustomScrollbar()
  return (
    <Card className="relative max-w-xs">
      <div ref={ref} onScroll={update} className="h-80 overflow-y-auto p-2 [scrollbar-width:none]">
        {CUSTOMER_NAMES.map((name) => (
          <button key={name} type="button" className="block w-full truncate px-2.5 py-1.5 text-left">
            {name}
          </button>
        ))}
      </div>
      <CustomScrollbar scrollbar={rail} onJump={jump} />
    </Card>
  )
}
