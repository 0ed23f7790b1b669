import { LONG_NAME } from '#kit/samples.fixture.ts'
import { CrmPipelineWorkspace } from './CrmPipelineWorkspace.tsx'
import { sampleCrmActivity, sampleCrmDeal, samplePipelineData, TODAY } from './pipeline.fixture.ts'

const EMPTY = samplePipelineData()
const CROWDED = samplePipelineData({
  deals: [
    sampleCrmDeal('long', { stage: 'proposal', title: LONG_NAME.repeat(2), customerName: LONG_NAME, pendingTasks: 1 }),
    ...Array.from({ length: 80 }, (_, index) => sampleCrmDeal(String(index + 1))),
  ],
  activities: [sampleCrmActivity('a compras', { dealId: 'long', dueDate: TODAY })],
})

export const EmptyPipeline = () => <CrmPipelineWorkspace preview d={EMPTY} />
export const ALongColumnAndALongTitle = () => <CrmPipelineWorkspace preview d={CROWDED} />
