import { MemoryView } from './MemoryView.tsx'
import { FULL_MEMORY, NO_MEMORY } from './memory.fixture.ts'

const nothing = () => {}

export const NothingNotedYet = () => <MemoryView memory={NO_MEMORY} isAdmin={false} onOpenFormats={nothing} />
export const LongListsAndALongProgram = () => <MemoryView memory={FULL_MEMORY} isAdmin onOpenFormats={nothing} />
