export * as assignee from './assignee/AssigneeLogicFilter.ts';
export * as duedate from './duedate/index.ts';
export * as keyword from './keyword/KeywordLogicFilter.ts';
export * from './LogicGroup.ts';
export * as listorgroup from './listorgroup/ListOrGroupLogicFilter.ts';
export * as priority from './priority/PriorityLogicFilter.ts';
export * as tag from './tag/TagLogicFilter.ts';
export * as tasktype from './tasktype/TaskTypeLogicFilter.ts';
