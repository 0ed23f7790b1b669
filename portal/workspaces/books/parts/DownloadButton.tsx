import type { ComponentProps } from 'react'
import { apiUrl, type RequestPath } from '#core/api/path.ts'
import { Button } from '#core/ui/Button.tsx'
import { ActionLine } from '#kit/actions/ActionLine.tsx'
import { useAction } from '#kit/actions/useAction.ts'
import { downloadFile } from '#kit/download.ts'
import { validateVisibleDates } from '#kit/fields/validateVisibleDates.ts'
import { InfinityLoader } from '#kit/loading/InfinityLoader.tsx'
import { DownloadIcon } from '#locale/brivokUiIcons.ts'
import { BarNotice } from './notices.tsx'

type Props = Pick<ComponentProps<typeof Button>, 'variant' | 'children'> & { file: RequestPath }

export function DownloadButton({ file, variant, children }: Props) {
  const action = useAction()
  return (
    <>
      <Button
        variant={variant}
        aria-disabled={action.busy}
        onClick={() => validateVisibleDates() && action.run(() => downloadFile(apiUrl(file)))}
      >
        {action.busy ? <InfinityLoader /> : <DownloadIcon />}
        <span>{children}</span>
      </Button>
      <BarNotice>
        <ActionLine {...action} />
      </BarNotice>
    </>
  )
}
