import { testEveryPage } from './everyPage.ts'

testEveryPage('foreman', 'odd')
