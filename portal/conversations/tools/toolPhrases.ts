import type { ToolPhrases } from './phrase.ts'
import { BOOKS_PHRASES } from './phrases/books.ts'
import { INTAKE_PHRASES } from './phrases/intake.ts'
import { MEMORY_PHRASES } from './phrases/memory.ts'
import { MESSAGE_PHRASES } from './phrases/messages.ts'
import { OWN_WORK_PHRASES } from './phrases/ownWork.ts'
import { PLATFORM_PHRASES } from './phrases/platforms.ts'
import { RECONCILIATION_PHRASES } from './phrases/reconciliation.ts'
import { REPORT_PHRASES } from './phrases/reports.ts'
import { SECTION_PHRASES } from './phrases/sections.ts'
import { TRADE_PHRASES } from './phrases/trade.ts'

const SUBJECTS: ToolPhrases[] = [
  BOOKS_PHRASES,
  TRADE_PHRASES,
  RECONCILIATION_PHRASES,
  PLATFORM_PHRASES,
  INTAKE_PHRASES,
  REPORT_PHRASES,
  SECTION_PHRASES,
  MESSAGE_PHRASES,
  MEMORY_PHRASES,
  OWN_WORK_PHRASES,
]

// Returns maps, since the agent can send any tool name. An object would also return its inherited properties, for
// example for the name "constructor".
const phrasesByTool = (tense: 'done' | 'running') =>
  new Map(SUBJECTS.flatMap((subject) => Object.entries(subject).map(([tool, row]) => [tool, row[tense]] as const)))

export const TOOL_DONE_PHRASES = phrasesByTool('done')
export const TOOL_PROGRESS_PHRASES = phrasesByTool('running')
