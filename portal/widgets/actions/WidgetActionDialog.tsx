import { type ReactNode, useEffect, useId, useRef } from 'react'
import { Button } from '#core/ui/Button.tsx'
import { ActionLine } from '#kit/actions/ActionLine.tsx'
import type { useAction } from '#kit/actions/useAction.ts'
import { Dialog } from '#kit/dialogs/Dialog.tsx'
import { Skeleton, SkeletonBlock } from '#kit/loading/skeletonShapes.tsx'
import { widgetActionTexts } from '#locale/texts/widgetActions.ts'
import { widgetTexts } from '#locale/texts/widgets.ts'
import { useTexts } from '#locale/translate.ts'

type Props = {
  title: string
  description: string
  onClose: () => void
  /** Whether everything is done. The button then says "Close" instead of "Cancel". */
  isDone: boolean
  /**
   * Whether data is being written. The dialog cannot be closed during that time, because the user would not see the
   * result.
   */
  isWriting: boolean
  mainButton: ReactNode
  outcome: ReactNode
  children: ReactNode
}

export function WidgetActionDialog({
  title,
  description,
  onClose,
  isDone,
  isWriting,
  mainButton,
  outcome,
  children,
}: Props) {
  const t = useTexts(widgetActionTexts, widgetTexts)
  const leave = () => isWriting || onClose()
  return (
    <Dialog
      title={title}
      subtitle={description}
      closeLabel={t('w.close')}
      onClose={leave}
      className="w-[min(460px,100vw-32px)]"
      bodyClassName="grid grid-cols-1 gap-4"
      outcome={outcome}
      footer={
        <>
          <Button variant="ghost" aria-disabled={isWriting} onClick={leave}>
            {t(isDone ? 'w.close' : 'act.cancel')}
          </Button>
          {mainButton}
        </>
      }
    >
      {children}
    </Dialog>
  )
}

type FormProps = Omit<Props, 'isDone' | 'isWriting' | 'mainButton' | 'outcome'> & {
  action: ReturnType<typeof useAction>
  submitLabel: string
  busyLabel: string
  onSubmit: () => void
}

/** A dialog with a form that can be sent only once. Afterwards the fields stay visible, but disabled. */
export function OneTimeForm({ action, submitLabel, busyLabel, onSubmit, children, ...dialog }: FormProps) {
  const id = useId()
  const form = useRef<HTMLFormElement>(null)
  const isDone = Boolean(action.notice)
  const isWriting = action.busy && !isDone
  useEffect(() => {
    // Focus the dialog, because the control that sent the form is now disabled or removed. If the "Close" button had
    // the focus, a second Enter would press it.
    if (isDone) form.current?.closest<HTMLElement>('[role=dialog]')?.focus({ preventScroll: true })
  }, [isDone])
  const submit = (
    <Button type="submit" form={id} variant="dark" aria-disabled={action.busy}>
      {action.busy ? busyLabel : submitLabel}
    </Button>
  )
  return (
    <WidgetActionDialog
      {...dialog}
      isDone={isDone}
      isWriting={isWriting}
      mainButton={!isDone && submit}
      outcome={<ActionLine error={action.error} notice={action.notice} />}
    >
      <form
        ref={form}
        id={id}
        onSubmit={(event) => {
          event.preventDefault()
          if (!isDone && !action.busy) onSubmit()
        }}
      >
        <fieldset disabled={isDone} className="grid min-w-0 grid-cols-2 gap-x-3 gap-y-4">
          {children}
        </fieldset>
      </form>
    </WidgetActionDialog>
  )
}

export function SelectSkeleton() {
  const t = useTexts(widgetActionTexts)
  return (
    <Skeleton label={t('act.loading')}>
      <SkeletonBlock className="h-9 rounded-control" />
    </Skeleton>
  )
}
