import { LONG_NAME } from '#kit/samples.fixture.ts'
import { CrmPipelineWorkspace } from './CrmPipelineWorkspace.tsx'
import { activity, deal, pipeline, TODAY } from './pipeline.fixture.ts'

const EMPTY = pipeline()
const CROWDED = pipeline({
  deals: [
    deal('long', { stage: 'proposal', title: LONG_NAME.repeat(2), customerName: LONG_NAME, pendingTasks: 1 }),
    ...Array.from({ length: 80 }, (_, index) => deal(String(index + 1))),
  ],
  activities: [activity('a compras', { dealId: 'long', dueDate: TODAY })],
})

export const NothingYet = () => <CrmPipelineWorkspace preview d={EMPTY} />
export const ALongColumnAndALongTitle = () => <CrmPipelineWorkspace preview d={CROWDED} />
