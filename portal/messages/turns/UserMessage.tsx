/*
 * Draws one turn of the user, either as a message with its attachments, time and buttons, or as an
 * editor in the same place. The choice depends on the edit kept in the store of `messageEdits.ts`:
 * the edit button writes it, cancelling clears it, and sending clears it until a rejection puts it
 * back. The fork button bypasses that store: it asks the server to fork the conversation at this
 * message and then opens the new conversation.
 */
import { memo, use, useRef } from 'react'
import { flushSync } from 'react-dom'
import { useNavigate } from 'react-router'
import { useIsMounted } from '#base/useIsMounted.ts'
import { getPickedCompany, pickCompany } from '#conversations/companies.ts'
import { apiClient } from '#core/api/apiClient.ts'
import { path } from '#core/api/path.ts'
import type { AttachmentInfo } from '#core/chat/attachments.ts'
import type { RecordId } from '#core/chat/historyRecords.ts'
import { ActionLine } from '#kit/actions/ActionLine.tsx'
import { useAction } from '#kit/actions/useAction.ts'
import { PrintOnly } from '#kit/page/PrintOnly.tsx'
import { EditIcon, ForkIcon } from '#locale/brivokUiIcons.ts'
import { formatDateTime } from '#locale/formatDates.ts'
import { commonTexts } from '#locale/texts/common.ts'
import { messageTexts } from '#locale/texts/messages.ts'
import { useTexts } from '#locale/translate.ts'
import { fileIconFor, fileTileClass } from '../files/fileIcons.ts'
import { MessageEditor } from './MessageEditor.tsx'
import { sendMessageEdit, setMessageEdit, useMessageEdit } from './messageEdits.ts'
import { QuestionCompanyName } from './QuestionCompanyName.tsx'
import { ResendOriginContext } from './ResendOriginContext.ts'
import { CopyMessageButton, TurnActionButton, TurnActionRow, TurnTime } from './TurnActions.tsx'
import { UnreadableLine } from './TurnNotices.tsx'
import { turnAnchorId } from './turnAnchor.ts'
import { useIsTurnReplaceable } from './useIsTurnReplaceable.ts'

type Props = {
  /**
   * Ties a stored edit to this turn, and is also the source of the turn's DOM id.
   */
  turnId: string
  /**
   * The fork request needs this id, so the fork button is left out while it is undefined.
   */
  dbId?: RecordId
  at: number
  text: string
  attachments?: AttachmentInfo[]
  sociedad?: string
  unreadable?: boolean
  conversationId: string
  last: boolean
  busy: boolean
}

function Attachments({ files }: { files: AttachmentInfo[] }) {
  return (
    <ul className="mb-1.5 flex max-w-full flex-wrap justify-end gap-1.5">
      {files.map(({ name }, index) => {
        const Icon = fileIconFor(name)
        // The position serves as the key because two attachments may have the same name. The title
        // gives the full name where the visible one is truncated.
        return (
          <li
            key={index}
            title={name}
            className="flex max-w-64 items-center gap-2 rounded-xl border bg-surface p-1.5 pr-3"
          >
            <span className={`grid size-7 shrink-0 place-items-center rounded-compact ${fileTileClass}`}>
              <Icon />
            </span>
            <span className="truncate text-compact">{name}</span>
          </li>
        )
      })}
    </ul>
  )
}

function useForkConversation(conversationId: string) {
  const action = useAction()
  const isMounted = useIsMounted()
  const navigate = useNavigate()
  async function fork(message: RecordId) {
    // If this request fails, the exception skips the lines below, so no company is picked and the
    // page stays.
    const { id } = await apiClient.forkConversation(conversationId, message)
    // Runs before the mount check, so the new conversation takes over the picked company even if
    // the user has already left this page.
    pickCompany(id, getPickedCompany(conversationId))
    // Do not navigate if the user has opened another page since the click.
    if (isMounted()) await navigate(path`/c/${id}`)
  }
  const forkFrom = (message: RecordId) =>
    action.run(() => fork(message), { refresh: ['conversations'], refreshInBackground: true })
  return { forkFrom, running: action.busy, error: action.error }
}

/**
 * The props are compared one by one and by identity, so a new `attachments` array causes a render
 * even if its contents are equal.
 */
export const UserMessage = memo(function UserMessage(props: Props) {
  const { turnId, dbId, at, text, attachments, conversationId, last, busy } = props
  const t = useTexts(commonTexts, messageTexts)
  const edit = useMessageEdit(turnId)
  const isReplaceable = useIsTurnReplaceable(conversationId, last)
  const fork = useForkConversation(conversationId)
  // Called when the edit is sent, not during render. Its result is spread before `replaceLast`, so
  // it cannot override that flag.
  const getResendOrigin = use(ResendOriginContext)
  const editButton = useRef<HTMLButtonElement>(null)

  // The edit button does not exist while the editor is shown. `flushSync` renders the message
  // again at once, so the ref is filled before the next line uses it. With a normal update the ref
  // would still be null and the focus would be lost.
  function cancelEdit() {
    flushSync(() => setMessageEdit(undefined))
    editButton.current?.focus()
  }

  // An edit of the last turn always shows the editor. Once a newer message follows, the editor
  // stays only if there is something to lose: a rejection, or a text that differs from the sent
  // one. For example, an untouched edit of "Hello" gives way to the plain message, while "Hello
  // there" stays open and is marked as outdated.
  return (
    <div id={turnAnchorId(turnId)} className="group/turn flex flex-col items-end">
      {edit && (last || edit.rejection || edit.text !== text) ? (
        <MessageEditor
          edit={edit}
          outdated={!last}
          onSend={() => sendMessageEdit(conversationId, edit, { ...getResendOrigin(), replaceLast: isReplaceable })}
          onCancel={cancelEdit}
        />
      ) : (
        <>
          {attachments && attachments.length > 0 && <Attachments files={attachments} />}
          {props.unreadable && <UnreadableLine />}
          {text && (
            <p className="wrap-anywhere max-w-[88%] whitespace-pre-wrap rounded-[20px] rounded-br-md bg-soft px-4.5 py-2.75 font-medium text-reading leading-6 md:max-w-[78%]">
              {text}
            </p>
          )}
          <QuestionCompanyName id={props.sociedad} />
          {/* In print, show when the question was asked. The page's header contains only the day of printing, which may
              be later. */}
          <PrintOnly text={at ? formatDateTime(at) : ''} />
          <TurnActionRow className="pt-0.5 max-md:pb-2">
            <span className="mr-1.5">
              <TurnTime at={at} />
            </span>
            {text && <CopyMessageButton text={text} />}
            {dbId !== undefined && (
              <TurnActionButton
                label={t('msg.fork')}
                disabled={busy || fork.running}
                onClick={() => fork.forkFrom(dbId)}
              >
                <ForkIcon />
              </TurnActionButton>
            )}
            {isReplaceable && (
              <TurnActionButton
                ref={editButton}
                label={t('c.editar')}
                disabled={busy}
                onClick={() => setMessageEdit({ turnId, text })}
              >
                <EditIcon />
              </TurnActionButton>
            )}
          </TurnActionRow>
          <ActionLine error={fork.error} className="mb-3" />
        </>
      )}
    </div>
  )
})
