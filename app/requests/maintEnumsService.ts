import type { Priority, RequestStatus, SolutionStatus } from './records'
import { modules } from '@/core/constants'
import { lookup } from '@/core/server/lookup'
import { getModuleResourcePath } from '@/core/server/restUtils'
import { getWrapped, ServerError } from '@/core/server/server'

/** Loads a list of codes from the server. */
const enumeration = <Code extends string>(resource: string) =>
  lookup(async () => {
    const { list } = await getWrapped<{ list: { code: Code }[] }>(getModuleResourcePath(modules.maintenance, resource), { list: [] })
    // Retries an empty list, since forms can't be saved without a choice.
    if (!list.length) throw new ServerError(-1)
    return list.map(({ code }) => code)
  }, [] as Code[]).read

/** Used for the requests of all modules. */
export const getRequestStatus = enumeration<RequestStatus>('requestStatus')
export const getRequestSolutionStatus = enumeration<SolutionStatus>('requestSolutionStatus')
export const getRequestPriority = enumeration<Priority>('requestPriorities')
