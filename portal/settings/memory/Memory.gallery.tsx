import { MemoryView } from './MemoryView.tsx'
import { FULL_MEMORY, NO_MEMORY } from './memory.fixture.ts'

const doNothing = () => {}

export const NothingNotedYet = () => <MemoryView memory={NO_MEMORY} isAdmin={false} onOpenFormats={doNothing} />
export const LongListsAndALongProgram = () => <MemoryView memory={FULL_MEMORY} isAdmin onOpenFormats={doNothing} />
