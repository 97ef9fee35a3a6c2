# Builds the tables and texts of a folder into the program as one source file, so that they are found wherever it runs.
# Called by the build itself: cmake -DFOLDER=... -DTO=... -P DataFiles.cmake
cmake_minimum_required(VERSION 3.25)
file(GLOB_RECURSE files RELATIVE ${FOLDER} ${FOLDER}/*.json ${FOLDER}/*.txt)
set(entries "")
foreach(name IN LISTS files)
    file(READ ${FOLDER}/${name} text)
    string(APPEND entries "    {\"${name}\", R\"-data-(${text})-data-\"},\n")
endforeach()
file(WRITE ${TO} "#include \"content/DataFiles.h\"

const std::map<std::string_view, std::string_view>& DataFiles::All() {
    static const auto& files = *new std::map<std::string_view, std::string_view>{
${entries}    };
    return files;
}
")
