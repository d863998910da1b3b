import type { Priority, RequestStatus, SolutionStatus } from './records'
import { modules } from '@/core/constants'
import { lookup } from '@/core/server/lookup'
import { getModuleResourcePath } from '@/core/server/restUtils'
import { getWrapped, ServerError } from '@/core/server/server'

/** A list of codes that the server decides on. */
const enumeration = <Code extends string>(resource: string) =>
  lookup(async () => {
    const { list } = await getWrapped<{ list: { code: Code }[] }>(getModuleResourcePath(modules.maintenance, resource), { list: [] })
    // Without any choice no form could ever be saved, so it is asked for again.
    if (!list.length) throw new ServerError(-1)
    return list.map(({ code }) => code)
  }, [] as Code[]).read

/** For the requests of all three modules. */
export const getRequestStatus = enumeration<RequestStatus>('requestStatus')
export const getRequestSolutionStatus = enumeration<SolutionStatus>('requestSolutionStatus')
export const getRequestPriority = enumeration<Priority>('requestPriorities')
