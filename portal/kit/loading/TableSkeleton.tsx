/*
 * Shows a pulsing table while rows load. Everything except `label` goes to `TableShape`; without a
 * `label`, a translated default is announced.
 */
import { kitTexts } from '#locale/texts/kit.ts'
import { useTexts } from '#locale/translate.ts'
import { Skeleton, TableShape, type TableShapeProps } from './skeletonShapes.tsx'

export function TableSkeleton({ label, ...shape }: TableShapeProps & { label?: string }) {
  const t = useTexts(kitTexts)
  return (
    <Skeleton label={label ?? t('kit.loading_table')}>
      <TableShape {...shape} />
    </Skeleton>
  )
}
