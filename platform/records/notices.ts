import type { RoleCode } from '../../app/core/constants.ts'

export interface NoticeRecord {
  id: number
  userId: number
  code: string
  info: Record<string, unknown>
  roles: RoleCode[]
  read: boolean
  lastUpdateTimestamp: number
}
