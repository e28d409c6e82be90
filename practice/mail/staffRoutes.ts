/*
 * Serves the staff directory: the departments as nested HTML lists and a search through the
 * members. The search narrows by name, department and store before it cuts out a page, so the
 * pages count matches only. An empty department or store field leaves that filter out.
 */
import type { Hono } from 'hono'
import type { UserRecord, UserSearch } from '@/services/servers/UserService'
import { webService } from '../operations'
import type { World } from '../World'
import { company, isNamed, mobileOf, Staff, type Department } from './Staff'

/** The directory and its tree of departments. */
export function staffRoutes(routes: Hono, world: World): void {
  webService(routes, '/mobile/Pelqa/Pelqa.asmx/GetAllDepartment', 'record', () => tree([company]))
  // Departments come as ids in one text: "3,7" finds members whose own department is 3 or 7, and
  // those of a department below only if its id is listed too. Pages start at 1, so page 2 of 10
  // rows takes matches 11 to 20.
  webService<UserSearch>(
    routes,
    '/mobile/Pelqa/Pelqa.asmx/SearchUser',
    'text',
    ({ strSearchString, intDepartmentID, strStoreList, PageNumber, RowspPage }): UserRecord[] =>
      world
        .use(Staff)
        .members.filter((person) => isNamed(person, strSearchString))
        .filter(({ department }) => !intDepartmentID || intDepartmentID.split(',').includes(String(department?.id)))
        .filter(({ storeId }) => !strStoreList || storeId === Number(strStoreList))
        .slice((PageNumber - 1) * RowspPage, PageNumber * RowspPage)
        .map(({ username, Fullname, PositionName, department }) => ({
          Username: username,
          Fullname,
          Mobi: mobileOf(username),
          PositionName,
          DepartmentName: department?.name,
        })),
  )
}

/**
 * Calls itself for the departments below, which puts their list inside the item of the parent. A
 * department with none below ends the descent.
 */
function tree(departments: Department[]): string {
  const items = departments.map(
    ({ id, name, below }) =>
      `<li><input type="checkbox" value="${id}"><label>${name}</label>${below ? tree(below) : ''}</li>`,
  )
  return `<ul class="bg-ul">${items.join('')}</ul>`
}
