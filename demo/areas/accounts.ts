import type { Demo } from '../demo.ts'
import { addDeviceRoutes } from './accounts/devices.ts'
import { addExternalSignInRoutes } from './accounts/externalSignIn.ts'
import { addInvitationRoutes } from './accounts/invitations.ts'
import { addPasswordAndTwoStepRoutes } from './accounts/passwordAndTwoStep.ts'
import { addPasswordResetRoutes } from './accounts/passwordResets.ts'
import { addProgramSignInRoutes } from './accounts/programSignIn.ts'
import { addSignInRoutes } from './accounts/signIn.ts'
import { addSignUpRoutes } from './accounts/signUp.ts'
import { addTeamRoutes } from './accounts/team.ts'
import { addWorkspaceRoutes } from './accounts/workspace.ts'

export default function addAccountRoutes(demo: Demo) {
  addSignInRoutes(demo)
  addExternalSignInRoutes(demo)
  addProgramSignInRoutes(demo)
  addSignUpRoutes(demo)
  addInvitationRoutes(demo)
  addPasswordResetRoutes(demo)
  addPasswordAndTwoStepRoutes(demo)
  addDeviceRoutes(demo)
  addTeamRoutes(demo)
  addWorkspaceRoutes(demo)
}
